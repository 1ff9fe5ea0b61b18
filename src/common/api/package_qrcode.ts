import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const packageQrcodeGetOnlyCoupon = endpoint<LooseBody, LooseReply>(
  "/PackageQrcode/getOnlyCoupon",
);
export const packageQrcodeInflateCoupon = endpoint<LooseBody, LooseReply>(
  "/PackageQrcode/inflateCoupon",
);
export const packageQrcodeRecieveCoupon = endpoint<LooseBody, LooseReply>(
  "/PackageQrcode/recieveCoupon",
);
export const packageQrcodeRecieveInflateCoupon = endpoint<
  LooseBody,
  LooseReply
>("/PackageQrcode/recieveInflateCoupon");
export const packageQrcodeExchange = endpoint<LooseBody, LooseReply>(
  "/PackageQrcode/exchange",
);
export const packageQrcodeIndex = publicEndpoint<LooseBody, LooseReply>(
  "/PackageQrcode/index",
);
