/*
 * Claims gift packages by order number, mostly through the page in a browser and, for the
 * refusals, by calling the exchange handler on a fresh school. What the student holds on the
 * server is taken before and after a claim, so the comparison doesn't depend on what the sample
 * student starts with. The journey supplies the page, the running server and a record of the
 * requests it got, which shows what the page has sent as well as what it displays.
 */
import { expect, test } from "vitest";
import { checkBooks } from "../sample-server/books";
import { couponsHeld } from "../sample-server/catalogue/coupons";
import { owns } from "../sample-server/catalogue/owned";
import { findProduct } from "../sample-server/catalogue/products";
import { handlers } from "../sample-server/families/package_qrcode";
import { levelTerms } from "../sample-server/memberships";
import { points } from "../sample-server/payments";
import { createSchool, Refusal, type School } from "../sample-server/school";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const route = "/pages/userPackage/PackageQrcodeDetail/PackageQrcodeDetail";

/** All that a package can give to the sample student. */
function belongings(school: School) {
  const [user] = school.users;
  if (!user) throw new Error("no student");
  const owner = { school, user, body: {} };
  // Runs with each snapshot, so the books are checked both before and after a claim.
  checkBooks(school);
  return {
    coupons: couponsHeld(owner, "wait").length,
    points: points.balance(owner),
    memberUntil: levelTerms.endOf(owner, 2),
    owned: [307, 306, 802].filter((id) => owns(owner, findProduct(id))),
  };
}

test("an order number brings the gifts of its amount, once, and what the friends get by the link", async () => {
  const { school } = journey.app.server;
  const before = belongings(school);
  const page = await journey.open(`${route}?id=1`, { signedIn: true });
  const field = page.getByPlaceholder("请输入商品订单号");
  const claim = page.getByRole("button", { name: "立即领取" });
  await claim.click();
  await page.getByText("请输入兑换订单号").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  // Without a claim the link carries zeros; after one it names the rule and the order, 13 and 8204
  // below.
  expect(await sharedLink(page)).toContain("&rule_id=0&order_id=0&id=1");
  await page.keyboard.press("Escape");

  await field.fill("26010299");
  // The second press of the double click must not reach the server: one exchange request is
  // expected below.
  await claim.dblclick();
  await page.getByText("订单号：26010299").waitFor();
  await page.getByText("成功领取：【全能备考礼包】").waitFor();
  // The gifts are added to the earlier state, except for the products, which must all be owned
  // afterwards. Membership grows by 30 * 86,400,000 ms, which is thirty days.
  expect(belongings(school)).toEqual({
    coupons: before.coupons + 6,
    points: before.points + 300,
    memberUntil: before.memberUntil + 30 * 86_400_000,
    owned: [307, 306, 802],
  });
  expect(journey.received("/PackageQrcode/exchange")).toHaveLength(1);
  await page.getByRole("button", { name: "关闭" }).click();
  expect(await field.inputValue()).toBe("");
  expect(await sharedLink(page)).toContain(
    "shareId=1001&rule_id=13&order_id=8204&id=1",
  );
  await page.keyboard.press("Escape");

  await field.fill("26010299");
  await claim.click();
  await page.getByText("该订单号已领取过礼包").waitFor();
  await page.getByRole("button", { name: "我知道了" }).click();
  // A refused number stays in the field, whereas a successful claim has emptied it.
  expect(await field.inputValue()).toBe("26010299");
  expect(belongings(school).points).toBe(before.points + 300);
});

test("whoever isn't signed in sees the gifts, and is led to the login with the number still there", async () => {
  const page = await journey.open(`${route}?id=1`);
  await page.getByRole("tab", { name: /全能备考礼包/ }).click();
  await page.getByText("满299可用").waitFor();
  await page.getByPlaceholder("请输入商品订单号").fill("26010299");
  await page.getByRole("button", { name: "立即领取" }).click();
  await page.getByRole("button", { name: "去登录" }).click();
  await page.waitForURL(/H5LoginPage/);
  await page.goBack();
  await expect
    .poll(() => page.getByPlaceholder("请输入商品订单号").inputValue())
    .toBe("26010299");
});

test("a package that is gone leads home; one that can't be loaded again stays", async () => {
  const page = await journey.open(`${route}?id=2`, { signedIn: true });
  await page.getByText("随书礼包（共价值20元）").waitFor();
  expect(await page.getByRole("tab").count()).toBe(0);
  // Set after the first visit, so the refusal hits the load that follows on the way back; the
  // package shown before has to survive it.
  journey.app.server.interfere.set("/PackageQrcode/index", () => {
    throw new Refusal("系统繁忙");
  });
  await page.getByRole("button", { name: "咨询客服" }).click();
  await page.waitForURL((url) => !url.hash.includes(route));
  await page.goBack();
  await page.getByText("系统繁忙").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("随书礼包（共价值20元）").waitFor();
  journey.app.server.interfere.clear();

  const other = await journey.open(`${route}?id=99`, { signedIn: true });
  await other.getByText("礼包不存在或已下架").waitFor();
  await other.getByRole("button", { name: "确定" }).click();
  await other.waitForURL(/NewHomePage/);
});

// Plain objects inherit a property called constructor, so a lookup by order number in one of them
// would find something there. It has to count as an unknown order.
test.each([
  [1, "12345", "不存在"],
  [1, "constructor", "不存在"],
  [1, "26010029", "未达到39元"],
  [2, "26010049", "未达到59元"],
  [1, "26010066", "已退款"],
  [1, "26010077", "其他学员"],
  [1, "26010088", "已领取过"],
])("package %i refuses the order %s: %s", (packge_id, order_code, reason) => {
  const school = createSchool();
  const before = belongings(school);
  const body = { packge_id, order_code };
  const call = { school, user: school.users[0], body };
  // If the handler were missing, the optional call would throw nothing and the expectation would
  // fail.
  expect(() => handlers["/PackageQrcode/exchange"]?.(call)).toThrow(reason);
  expect(belongings(school)).toEqual(before);
});
