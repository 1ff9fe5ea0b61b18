import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export interface DeliveryAddress {
  id: number;
  name: string;
  phone: string;
  region: string;
  address: string;
  /** 1 marks the default address. */
  default: number;
}

export const addressEditAddress = endpoint<LooseBody, LooseReply>(
  "/address/editAddress",
  { loadingTime: 2000 },
);
export const addressIdAddress = endpoint<LooseBody, LooseReply>(
  "/address/idAddress",
);
export const addressList = endpoint<unknown, DeliveryAddress[]>(
  "/address/list",
);
export const addressThirdarea = endpoint<LooseBody, LooseReply>(
  "/address/thirdarea",
);
export const addressDeleteAddress = endpoint<LooseBody, LooseReply>(
  "/address/deleteAddress",
  { loadingTime: 2000 },
);
