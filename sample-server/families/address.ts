/*
 * Keeps an address book for each user and serves the tree of areas to choose from. The handlers go
 * through findAddress, which looks in the caller's own book, so an id from someone else's is
 * refused. Changes replace records and lists and leave the old objects as they were, which orders
 * rely on.
 */
import { areaList } from "@vant/area-data";
import type { AreaNode, DeliveryAddress } from "../../src/common/api/address";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  Refusal,
  requiredNumber,
  requiredText,
  sampleLogin,
  signedIn,
  userState,
  type UserCall,
} from "../school";

/** Orders keep the records they were sent to: a changed address is a new record. */
const books = userState((user) => {
  const home: DeliveryAddress = {
    id: 1,
    name: user.nickname,
    phone: user.mobile,
    region: "浙江省-杭州市-西湖区",
    address: "文三路 100 号 3 幢 502 室",
    default: 1,
  };
  const list = user.mobile === sampleLogin.mobile ? [home] : [];
  // `made` counts addresses ever made, not those left, so a deleted id isn't given out again. The
  // next id is 2 for the sample login and 1 for others.
  return { made: list.length, list };
});

export function findAddress(call: UserCall, id: number): DeliveryAddress {
  const address = books(call).list.find((each) => each.id === id);
  if (!address) throw new Refusal("地址不存在");
  return address;
}

type AddressBody = { [Field in keyof DeliveryAddress]?: unknown };

/** Saves a new address or changes one; there is one default at most. */
function editAddress(call: UserCall<AddressBody>): DeliveryAddress {
  const { body } = call;
  const book = books(call);
  const id = numberOf(body, "id");
  const old = id ? findAddress(call, id) : undefined;
  // When changing an address, a field left out keeps its old text; one that is sent has to pass
  // requiredText, as for a new address.
  const textNow = (field: "name" | "phone" | "region" | "address") =>
    old && body[field] === undefined ? old[field] : requiredText(body, field);
  const address = {
    id: old?.id ?? ++book.made,
    name: textNow("name"),
    phone: textNow("phone"),
    region: textNow("region"),
    address: textNow("address"),
    default: numberOf(body, "default") === 1 ? 1 : 2,
  };
  // Copies the others instead of clearing their default in place, because an order may hold the
  // same object.
  const others = book.list.map((each) =>
    address.default === 1 ? { ...each, default: 2 } : each,
  );
  book.list = old
    ? others.map((each) => (each.id === id ? address : each))
    : [...others, address];
  return address;
}

/** Two digits of the code name the province, two the city, two the district. */
function areasIn(
  [names, ...below]: Record<string, string>[],
  parent = "",
): AreaNode[] {
  // Each level passes on a prefix two digits longer: 330000 hands down 33, which picks 330100, and
  // that hands down 3301, which picks 330106. Below the last level `names` is undefined and `sub`
  // ends up empty.
  return Object.entries(names ?? {})
    .filter(([code]) => code.startsWith(parent))
    .map(([code, name]) => ({
      code,
      name,
      sub: areasIn(below, code.slice(0, parent.length + 2)),
    }));
}
/**
 * Built once on loading, as it is the same for everyone.
 */
const areas = areasIn([
  areaList.province_list,
  areaList.city_list,
  areaList.county_list,
]);

export const handlers = defineHandlers({
  "/address/list": signedIn((call) => books(call).list),
  "/address/idAddress": signedIn((call) =>
    findAddress(call, requiredNumber(call.body, "id")),
  ),
  "/address/editAddress": signedIn(editAddress),
  "/address/deleteAddress": signedIn((call) => {
    // Finding it first makes an unknown id a refusal instead of a deletion that does nothing.
    const { id } = findAddress(call, requiredNumber(call.body, "id"));
    const book = books(call);
    book.list = book.list.filter((each) => each.id !== id);
  }),
  "/address/thirdarea": signedIn(() => areas),
});
