import type { Id } from "@/common/api/endpoint";
import type { DiscountCampaign, FlashSaleItem } from "@/common/api/product";
import { liveParts } from "@/common/api/tidy";

/** A product that is cheaper for a time, whatever kind of sale it is in. */
export interface SaleOffer {
  id: number;
  type: Id;
  typeName?: string;
  name: string;
  img?: string;
  price: Id;
  oldPrice?: Id;
  saved: Id;
  /** What is left of it, where that is told. */
  left?: number;
}

export function flashOffer(item: FlashSaleItem): SaleOffer {
  return {
    id: item.product_id,
    type: item.product_type,
    typeName: item.product_type_name,
    name: item.product_name,
    img: item.img,
    price: Number(item.sale_price) ? item.sale_price : (item.price ?? 0),
    oldPrice: item.original_price,
    saved: item.diff_price,
    left: item.stock_num,
  };
}

export function discountOffers({ goods }: DiscountCampaign): SaleOffer[] {
  return liveParts(goods).map(({ product }) => ({
    id: product.id,
    type: product.product_type,
    typeName: product.product_type_name,
    name: product.name,
    img: product.img,
    price: product.sale_price,
    oldPrice: product.original_price,
    saved: product.diff_price,
  }));
}

export const isRunning = (period: { type: number }) =>
  Number(period.type) === 1;

/** Unix time in seconds; 0 for a campaign that has nothing to count down to. */
export function campaignEnd(campaign: DiscountCampaign): number {
  if (Number(campaign.type) === 1) return Number(campaign.end_time) || 0;
  const periods = campaign.period_time_attr ?? [];
  const counted = periods.findLast(isRunning) ?? periods[0];
  return Number(counted?.end) || 0;
}

/** A product may be in a sale twice. Cards keep their keys when others end, or the list would jump under the finger. */
export function withKeys<Offer extends SaleOffer>(offers: Offer[]) {
  const counts = new Map<Id, number>();
  return offers.map((offer) => {
    const count = counts.get(offer.id) ?? 0;
    counts.set(offer.id, count + 1);
    return { ...offer, key: `${offer.id}-${count}` };
  });
}

/** One function for every drawing: with a new one, a list would arrange its rows anew at each tick. */
export const keyOfCard = ({ key }: { key: string }) => key;
