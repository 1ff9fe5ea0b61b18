import { endpoint, type Endpoint, type Id } from "./endpoint";

export interface DeliveryAddress {
  id: number;
  name: string;
  phone: string;
  /** Province, city and district, joined by "-". */
  region: string;
  address: string;
  /** 1 marks the default address, 2 the others. */
  default: number;
}

/** Provinces hold cities, these districts; none of the three is ever empty. */
export interface AreaNode {
  name: string;
  code: string;
  sub: AreaNode[];
}

/** Saves a whole address (a new one has no id) and answers it, or makes one the default. */
export const addressEditAddress: Endpoint<
  Omit<DeliveryAddress, "id"> & { id?: Id },
  DeliveryAddress
> &
  Endpoint<{ id: Id; default: 1; name?: undefined }, unknown> = endpoint<
  Partial<Omit<DeliveryAddress, "id">> & { id?: Id },
  never
>("/address/editAddress", { loadingTime: 2000 });
export const addressIdAddress = endpoint<{ id: Id }, DeliveryAddress>(
  "/address/idAddress",
);
export const addressList = endpoint<unknown, DeliveryAddress[] | null>(
  "/address/list",
);
export const addressThirdarea = endpoint<unknown, AreaNode[]>(
  "/address/thirdarea",
);
export const addressDeleteAddress = endpoint<{ id: Id }, unknown>(
  "/address/deleteAddress",
  { loadingTime: 2000 },
);
