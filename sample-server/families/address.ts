import type { DeliveryAddress } from "../../src/common/api/address";
import { defineHandlers } from "../handlers";
import { signedIn, userState } from "../school";

const addresses = userState((user): DeliveryAddress[] => [
  {
    id: 1,
    name: user.nickname,
    phone: user.mobile,
    region: "浙江省-杭州市-西湖区",
    address: "文三路 100 号 3 幢 502 室",
    default: 1,
  },
]);

export const handlers = defineHandlers({
  "/address/list": signedIn((call) => addresses(call)),
});
