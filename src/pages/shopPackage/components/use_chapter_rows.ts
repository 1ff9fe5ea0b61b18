import {
  productCourseCata,
  productSourceList,
  type CatalogChapter,
  type CourseLesson,
} from "@/common/api/product";
import type { LiveSession } from "@/common/api/live";
import { onPageReturn } from "@/common/composables/use_page_return";
import { usePagedList } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { writeStorage } from "@/platform/storage";
import { computed, ref } from "vue";
import type { CatalogProps } from "./catalog_props";

type AnyRow = CourseLesson | LiveSession;

interface Options<Row> {
  isRow: (row: AnyRow) => row is AnyRow & Row;
  onError?: (error: unknown) => void;
}

/**
 * What a course holds: the rows of the course as a whole, its chapters, and the rows of the one chapter that is
 * open. Draw it with `<ChapterRows>`.
 */
export function useChapterRows<Row extends AnyRow>(
  props: CatalogProps,
  { isRow, onError }: Options<Row>,
) {
  const m_id = merchantId();
  const id = String(props.goodsId);
  const rowOptions = {
    transform: (rows: AnyRow[]): Row[] => rows.filter(isRow),
    onError,
  };
  const ofCourse = usePagedList(productSourceList, {
    ...rowOptions,
    defaultParam: { m_id, product_id: id },
  });
  const ofChapter = usePagedList(productSourceList, {
    ...rowOptions,
    auto: false,
  });

  // By its id, since more chapters may come and another course's page may lie below.
  const openId = ref<number>();
  let hasBegun = false;

  function open({ id: cata_id }: CatalogChapter) {
    openId.value = cata_id;
    ofChapter.reload({ m_id, product_id: id, cata_id });
  }

  /** Only once, and never against the student's own choice. The chapter may come with a later page. */
  function openFirst(list: CatalogChapter[]) {
    if (hasBegun) return;
    const { topindex = -1, p_cat_id, from } = props;
    const chapter =
      list[topindex] ?? list.find((each) => each.id === Number(p_cat_id));
    if (!chapter) return;
    hasBegun = true;
    if (!(from === 1 && list[topindex])) open(chapter);
  }

  const chapters = usePagedList(productCourseCata, {
    defaultParam: { m_id, id },
    successCallBack: openFirst,
    completeCallBack: (list) => writeStorage("parentSourceList", list),
  });

  function toggle(chapter: CatalogChapter) {
    hasBegun = true;
    if (openId.value === chapter.id) openId.value = undefined;
    else open(chapter);
  }

  // Somebody may have signed in, studied or bought the course on the page that lay above.
  onPageReturn(() => {
    ofCourse.reload(undefined, true);
    // Also a folded chapter tells whether one of its classes is on air.
    if (openId.value === undefined && !ofChapter.list.value.length) return;
    ofChapter.reload(undefined, true);
  });

  return {
    ofCourse,
    chapters,
    ofChapter,
    openId: computed(() => openId.value),
    toggle,
  };
}

export type ChapterContents<Row extends AnyRow> = ReturnType<
  typeof useChapterRows<Row>
>;
