import type { RedeemLogEntry, RedeemLogKind } from "@/common/api/user";
import { memberCentre } from "@/common/utils/main_pages";
import { authOpenPage } from "@/common/utils/navigation";
import { productRoutes, productTypes } from "@/common/utils/product_routes";

/** What a code has brought, as a line of the log. */
export interface RedeemedThing {
  name: string;
  img?: string;
  note: string;
  /** Missing for products without a page. */
  open?: () => void;
}

function openerOf(type: number, id: number): RedeemedThing["open"] {
  const route =
    type === productTypes.questionBank
      ? "/pages/shopPackage/QuestionCenterPage/StudyQuestionPage"
      : productRoutes[type];
  return route ? () => authOpenPage(route, "navigateTo", { id }) : undefined;
}

const openMembership = (type: 1 | 2, level_id?: number) => () =>
  authOpenPage(memberCentre, "navigateTo", { level_id, type });

/** The kind is that of the list: what else stands in an entry may be left over. */
export function redeemedThings(
  entry: RedeemLogEntry,
  kind: RedeemLogKind,
): RedeemedThing[] {
  const { img, card, level } = entry;
  if (kind === 1) {
    // A product may have been deleted since.
    const things = (entry.course ?? []).filter(({ product }) => product);
    return things.map(({ name, product }) => ({
      name: product.name,
      img: product.img,
      note: name,
      open: openerOf(Number(product.product_type), product.id),
    }));
  }
  const isCard = kind === 2;
  return [
    {
      name: (isCard ? card?.name : level?.name) ?? "",
      img,
      note: `时长：${isCard ? `${card?.period_validity ?? ""}天 ` : (entry.valid_date ?? "")}`,
      open: isCard
        ? openMembership(2, entry.card_id)
        : openMembership(1, entry.level_id),
    },
  ];
}
