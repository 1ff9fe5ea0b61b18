/** Resource packs: collections of products, of files or of question sheets, some items for members alone. */
import type {
  PackImageStyle,
  PackItem,
  PackItemDetail,
  ResourcePack,
} from "../../src/common/api/resource_pack";
import { exerciseSheets } from "../question_bank/papers";
import {
  numberOf,
  Refusal,
  requiredNumber,
  type Call,
  type UserCall,
} from "../school";
import { lessonSeconds, moveTo, placeIn } from "./lesson_progress";
import { memberLevel } from "./members";
import { findProduct, squarePicture } from "./products";

/**
 * What the server knows about an item before it is known who asks. packItems turns it into what
 * the student sees.
 */
interface PackEntry {
  /** A product, a file or a sheet. */
  id: number;
  /** Whose members may open it; 0 stands for everybody. */
  level: number;
  /**
   * Spread first in packItems, so the id, the level and the open state worked out there win over
   * anything given here.
   */
  details: Pick<PackItem, "extra"> & Partial<PackItem>;
}

/**
 * These two have to match the ids of the paid levels in members.ts, as memberLevel refuses any
 * other.
 */
const gold = 2;
const silver = 4;
/**
 * Of five places in a row, the third is for one level and the fifth for the other; then the
 * pattern repeats.
 */
const levels = [0, 0, gold, 0, silver];
const levelAt = (place: number) => levels[place % levels.length] ?? 0;

/**
 * The first word of each decides what packContent delivers. The second row is also the one that
 * gets tags in files, so the order counts.
 */
const formats = [
  ["word", "文档", "考点速记表"],
  ["video", "视频", "名师精讲"],
  ["audio", "音频", "睡前磨耳朵"],
  ["text", "图文", "高分笔记"],
  ["live_video", "直播回放", "考前答疑回放"],
] as const;

/** Every chapter in every format. */
const files = (packId: number, subject: string, chapters: string[]) =>
  chapters.flatMap((chapter, place) =>
    formats.map(([file_type, type_name, title], i): PackEntry => {
      const name = `${chapter}：${title}`;
      // The second chapter's video has place 1 and i 1, so its number is 6 and its id in pack 1 is
      // 1007. Its level is looked up at 7, which is the third of five places: gold. In the first
      // chapter gold falls on the audio.
      const parts = place * formats.length + i;
      return {
        id: packId * 1000 + parts + 1,
        // One step further with each chapter, so that no format is for members alone.
        level: levelAt(parts + place),
        details: {
          file_type,
          file_name: name,
          extra: {
            name,
            img: `/pictures/poster/${subject}-640x360.png`,
            tags: i === 1 ? ["必看", "可倍速"] : [],
            type_name,
          },
        },
      };
    }),
  );

const goods = (...ids: number[]) =>
  ids.map((id): PackEntry => ({
    id,
    level: 0,
    details: {
      // Looked up when an item is listed, not when the packs are put together; the spread in
      // packItems reads it and leaves a plain value in the answer.
      get extra() {
        const { type, card } = findProduct(id);
        return { ...card, img: squarePicture(type, card.img) };
      },
    },
  }));

/**
 * One list for all packs of sheets, so a change here shows in each of them. The second sheet is
 * for silver members, the first has the tag.
 */
const sheets = exerciseSheets.map(
  ({ id, name, questionIds }, i): PackEntry => ({
    id,
    level: i === 1 ? silver : 0,
    details: {
      type_name: "习题单",
      extra: {
        name,
        img: "/pictures/poster/teacher-640x360.png",
        tags: i ? [] : ["含解析"],
        sub_title: ["必刷", "法规", ""][i],
        product_type_name: "习题单",
        q_number: questionIds.length,
      },
    },
  }),
);

const chapters = ["职业理念", "教育法规", "文化素养", "阅读理解", "材料写作"];

/**
 * The entries are kept with the pack, so that finding the pack is enough to list or open its
 * items.
 */
interface Pack extends ResourcePack {
  id: number;
  entries: PackEntry[];
}

/** `look`: how its rows are drawn, then its cover or the colour of its head. */
const pack = (
  id: number,
  name: string,
  desc: string,
  pack_type: number,
  [showimgtype, ground]: [PackImageStyle, string],
  entries: PackEntry[],
): Pack => ({
  id,
  name,
  desc,
  pack_type,
  showimgtype,
  cover_img: ground.startsWith("/") ? ground : "",
  page_background: ground.startsWith("#") ? ground : "",
  hasQuestion: pack_type === 3 ? 1 : 0,
  entries,
});

/**
 * A pack of files passes its own id to files as well, and the two have to agree to keep the files'
 * ids apart. A pack without entries is allowed and gives an empty list.
 */
const packs: Pack[] = [
  pack(
    1,
    "小学教资备考资料包",
    "讲义、音视频和答疑回放，一包配齐",
    2,
    [0, "/pictures/poster/teacher-750x420.png"],
    files(1, "teacher", chapters),
  ),
  pack(
    2,
    "老师的备考书单",
    "书、课和题库，照着买不走弯路",
    1,
    [1, "#2f6fe0"],
    goods(101, 301, 302, 103, 501, 603, 106, 305, 801, 105, 901, 1101, 701),
  ),
  pack(3, "教资习题单", "每天一张，考前刷完", 3, [0, ""], sheets),
  pack(
    4,
    "护考音视频合集",
    "通勤路上也能学",
    2,
    [2, "/pictures/poster/nurse-750x420.png"],
    files(4, "nurse", ["基础护理", "循环系统"]),
  ),
  pack(
    5,
    "限时练与打卡",
    "考试和打卡营都在这里",
    1,
    [3, "#ffd666"],
    goods(1001, 1002, 1101, 1102, 201),
  ),
  pack(
    6,
    "综合素质真题精练",
    "逐题解析",
    3,
    [2, "/pictures/poster/teacher-750x420.png"],
    sheets,
  ),
  pack(
    7,
    "会计从业者书架",
    "看封面选书",
    1,
    [0, "#0b7d4b"],
    goods(102, 302, 402, 502),
  ),
  pack(8, "整理中的资料包", "老师正在上传", 2, [0, ""], []),
  pack(9, "教资必刷题卡", "一卡一专题", 3, [3, "#7a5af8"], sheets),
];

/**
 * Takes the pack from the body of the call, so packItems and openEntry need nothing but the call
 * itself.
 */
export function packOf({ body }: Call): Pack {
  const id = requiredNumber(body, "pack_id");
  const found = packs.find((each) => each.id === id);
  if (!found) throw new Refusal("资料包不存在");
  return found;
}

/**
 * Level 0 has to be settled first, since memberLevel would refuse it. For the others the very
 * level of the item is asked about, and guests have none open.
 */
const isOpen = (call: Call, level: number) =>
  !level || memberLevel(call, level).user_info.open === 1;

/**
 * Closed items are listed too, marked by is_open and with the level that opens them; they are
 * refused only in openEntry.
 */
export const packItems = (call: Call): PackItem[] =>
  packOf(call).entries.map(({ id, level, details }) => ({
    ...details,
    source_id: id,
    is_open: isOpen(call, level) ? 1 : 0,
    study_way: level ? 1 : 0,
    pay_level_id: level,
    level_name: level ? memberLevel(call, level).name : "",
  }));

/** The one that a body names. Members' items are nobody else's. */
function openEntry(call: Call): PackEntry {
  // Searched within the named pack alone, so an item of another pack is refused as unknown. Both
  // the content and the kept place come through here and so obey the same membership rule.
  const id = requiredNumber(call.body, "source_id");
  const entry = packOf(call).entries.find((each) => each.id === id);
  if (!entry) throw new Refusal("资料不存在");
  if (!isOpen(call, entry.level)) throw new Refusal("请先开通会员");
  return entry;
}

export function keepPlace(call: UserCall): void {
  // openEntry runs before anything is stored, so a refused call leaves the old place as it was.
  moveTo(call, openEntry(call).id, numberOf(call.body, "time"), lessonSeconds);
}

/**
 * Text and live replays have no address here: packContent sends the one as text_content and the
 * other with a video_id.
 */
const addresses: Record<string, string> = {
  word: "/media/考点速记表.pdf",
  video: "/media/lesson.mp4",
  audio: "/media/lesson.mp3",
};

/** What is in a file, or the questions of a sheet. */
export function packContent(call: Call): PackItemDetail {
  const { id, details } = openEntry(call);
  // Sheets are recognised by their id alone, before any file type is looked at, so no file or
  // product in a pack may share an id with one.
  const sheet = exerciseSheets.find((each) => each.id === id);
  if (sheet) return sheet.questionIds;
  const { file_type = "", file_name = "" } = details;
  const { school, user } = call;
  // Guests may read open items as well; for them, and for whoever has not begun, both progress
  // values are 0.
  const place = user && placeIn({ school, user }, id);
  return {
    id,
    file_type,
    url: addresses[file_type] ?? "",
    last_time: place?.second ?? 0,
    total_process: place?.seen ?? 0,
    text_content:
      file_type === "text"
        ? `<h3>${file_name}</h3><p>先背框架，再填细节：把本章的考点写在一张纸上，每天默写一遍。</p><p><img src="/pictures/poster/teacher-720x344.png" width="720"></p>`
        : "",
    ...(file_type === "live_video" && { video_id: id, player_token: "sample" }),
  };
}
