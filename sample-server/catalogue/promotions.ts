/** What is cheaper for a time. A sale says the same in its own list, on product pages and on the home page. */
import type {
  DiscountCampaign,
  FlashSaleItem,
  ProductCard,
} from "../../src/common/api/product";
import { toCents } from "../money";
import type { School } from "../school";
import { specsNow } from "../shop/stock";
import { products, specOf, type Product } from "./products";
import { isRunning, saleEnd, salePeriods, type SaleName } from "./sale_times";

/** What is sold in a sale, at the price that holds while it runs. */
const soldIn = (name: SaleName) =>
  products.flatMap((product) => {
    const { sale, card } = product;
    if (sale?.name !== name) return [];
    const diff_price = toCents(card.original_price - sale.price);
    return { product, card: { ...card, sale_price: sale.price, diff_price } };
  });

export function flashSale(): FlashSaleItem[] {
  const running = (["flash", "rush"] as const).filter(isRunning);
  return running.flatMap((name) =>
    soldIn(name).map(({ product, card }) => ({
      product_id: card.id,
      product_type: card.product_type,
      product_type_name: card.product_type_name,
      product_name: card.name,
      img: card.img,
      sale_price: card.sale_price,
      original_price: card.original_price,
      diff_price: card.diff_price,
      stock_num: specOf(product, 0).stock_num ?? 0,
      end_time: saleEnd(name),
    })),
  );
}

const campaigns: Partial<Record<SaleName, string>> = {
  days: "限时直降",
  hourly: "整点特惠",
  soon: "周末预告",
  over: "早鸟专场",
};

/** A campaign without periods ends for good: then it is listed no more. */
export function discountCampaigns(): DiscountCampaign[] {
  return (Object.keys(campaigns) as SaleName[])
    .filter((name) => name !== "days" || isRunning(name))
    .map((name) => {
      const periods = salePeriods(name);
      return {
        sub_title: campaigns[name] ?? "",
        type: periods.length ? 2 : 1,
        end_time: saleEnd(name),
        period_time_attr: periods,
        goods: soldIn(name).map(({ card }) => ({
          id: card.id * 10,
          product: card,
        })),
      };
    });
}

/** What a product's own page says of its sale. */
export function saleOf({ sale, card }: Product) {
  if (!sale || !isRunning(sale.name)) return {};
  const end_time = saleEnd(sale.name);
  return card.is_seckill
    ? {
        seckill: {
          seckill_price: sale.price,
          detail: { name: "限时秒杀", end_time },
        },
      }
    : { discount: { detail: { tag: campaigns[sale.name] ?? "", end_time } } };
}

/** The goods that are cheaper together with this one, with the versions to choose from. */
export function multiItemCards(
  school: School,
  { card }: Product,
): ProductCard[] {
  const tiersOf = ({ multi_item_discount = [] }: ProductCard) =>
    JSON.stringify(multi_item_discount);
  if (!card.multi_item_discount?.length) return [];
  return products
    .filter((each) => tiersOf(each.card) === tiersOf(card))
    .map((each) => ({ ...each.card, specs: specsNow(school, each) }));
}
