/** What is cheaper for a time. A sale says the same in its own list, on product pages and on the home page. */
import type {
  DiscountCampaign,
  FlashSaleItem,
  ProductCard,
} from "../../src/common/api/product";
import { formatNum } from "../../src/common/utils/format";
import { daysFromNow } from "../dates";
import { toCents } from "../money";
import { products, specOf, specsOf, type Product } from "./products";

const hour = 3_600_000;
const inSeconds = (time: number) => Math.floor(time / 1000);

/** Sales that are asked for always have an hour left at least, however long the server has been running. */
const nextHour = (hours: number) =>
  inSeconds((Math.ceil(Date.now() / hour) + hours) * hour);

const saved = ({ sale_price, original_price }: Product["card"]) =>
  toCents(original_price - sale_price);

const flashSaleEnd = () => inSeconds(daysFromNow(1));

/** Goods are discounted by the hour, everything else for some days. */
const isHourly = ({ type }: Product) => type === 1;

const campaigns = [
  {
    sub_title: "限时直降",
    hourly: false,
    end: () => inSeconds(daysFromNow(3)),
  },
  { sub_title: "整点特惠", hourly: true, end: () => nextHour(1) },
];

export function flashSale(): FlashSaleItem[] {
  return products
    .filter(({ card }) => card.is_seckill)
    .map((product) => {
      const { card } = product;
      return {
        product_id: card.id,
        product_type: card.product_type,
        product_type_name: card.product_type_name,
        product_name: card.name,
        img: card.img,
        sale_price: card.sale_price,
        original_price: card.original_price,
        diff_price: saved(card),
        stock_num: specOf(product, 0).stock_num ?? 0,
        end_time: flashSaleEnd(),
      };
    });
}

function clockText(seconds: number): string {
  return `${formatNum(new Date(seconds * 1000).getHours())}:00`;
}

export function discountCampaigns(): DiscountCampaign[] {
  return campaigns.map(({ sub_title, hourly, end }) => ({
    sub_title,
    type: hourly ? 2 : 1,
    end_time: end(),
    period_time_attr: hourly
      ? [3, 1, 2].map((type, i) => ({
          time: clockText(nextHour(i * 2 - 3)),
          type,
          discount: type === 3 ? 0 : 8,
          end: nextHour(i * 2 - 1),
        }))
      : [],
    goods: products
      .filter(
        (product) => product.card.is_discount && isHourly(product) === hourly,
      )
      .map(({ id, card }) => ({
        id: id * 10,
        product: { ...card, diff_price: saved(card) },
      })),
  }));
}

/** What a product's own page says of its sale. */
export function saleOf(product: Product) {
  const { card } = product;
  const campaign = campaigns.find(({ hourly }) => hourly === isHourly(product));
  return {
    ...(card.is_seckill && {
      seckill: {
        seckill_price: card.sale_price,
        detail: { name: "限时秒杀", end_time: flashSaleEnd() },
      },
    }),
    ...(card.is_discount &&
      campaign && {
        discount: {
          detail: { tag: campaign.sub_title, end_time: campaign.end() },
        },
      }),
  };
}

/** What is cheaper when several are bought, with the versions to choose from. */
export function multiItemCards(): ProductCard[] {
  return products
    .filter(({ card }) => card.multi_item_discount?.length)
    .map((product) => ({ ...product.card, specs: specsOf(product) }));
}
