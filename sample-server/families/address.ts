import { areaList } from "@vant/area-data";
import type { AreaNode, DeliveryAddress } from "../../src/common/api/address";
import { defineHandlers } from "../handlers";
import {
  Refusal,
  requiredNumber,
  signedIn,
  userState,
  type UserCall,
} from "../school";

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

export function findAddress(call: UserCall, id: number): DeliveryAddress {
  const address = addresses(call).find((each) => each.id === id);
  if (!address) throw new Refusal("地址不存在");
  return address;
}

/** Two digits of the code name the province, two the city, two the district. */
function areasIn(
  [names, ...below]: Record<string, string>[],
  parent = "",
): AreaNode[] {
  return Object.entries(names ?? {})
    .filter(([code]) => code.startsWith(parent))
    .map(([code, name]) => ({
      code,
      name,
      sub: areasIn(below, code.slice(0, parent.length + 2)),
    }));
}
const areas = areasIn([
  areaList.province_list,
  areaList.city_list,
  areaList.county_list,
]);

export const handlers = defineHandlers({
  "/address/list": signedIn((call) => addresses(call)),
  "/address/idAddress": signedIn((call) =>
    findAddress(call, requiredNumber(call.body, "id")),
  ),
  "/address/thirdarea": signedIn(() => areas),
});
