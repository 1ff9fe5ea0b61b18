/*
 * Follows question sets from the shop to the last answer, and checks who may open their units.
 * Pages are driven in a browser, while the server's state is prepared directly or by calls before
 * a page is opened. What the server has received shows whether a step was sent once or not at all.
 */
import { expect, test } from "vitest";
import { holdings } from "../sample-server/catalogue/holdings";
import { storeSettings } from "../sample-server/families/shop_index";
import { useJourney } from "./app";

const journey = useJourney();
const list = "/pages/shopPackage/questionSetListPage/questionSetListPage";
const product = "/pages/shopPackage/ShopDetailPage/ShopDetailPage";

test("a college's student practises a set to its end", async () => {
  storeSettings(journey.app.server.school).know_store_auth_open = 3;
  await journey.call("/user/userSetting", {
    set_type: "set",
    setting: { practicetype: 1, practicemode: 0 },
  });
  const page = await journey.open(`${product}?id=801`, { signedIn: true });
  await page.getByRole("button", { name: "去学习" }).click();
  await page.waitForURL(/questionSetListPage/);
  await page.getByRole("heading", { name: "护士资格历年真题集" }).waitFor();
  await page.getByRole("button", { name: "练习第 1 单元" }).click();
  const sheet = page.getByRole("button", { name: /答题卡/ });
  // A question has either radio buttons or checkboxes; joining both locators lets the loop answer
  // each kind alike.
  const options = page.getByRole("radio").or(page.getByRole("checkbox"));
  for (let number = 1; number <= 9; number++) {
    await page.getByRole("button", { name: `${number}/9 答题卡` }).waitFor();
    await options.first().click();
    await sheet.click();
    // The answer sheet is open at this point and serves to jump to the next question. After the
    // ninth there is no jump, so the sheet stays open and offers the button that hands in the
    // answers.
    if (number < 9)
      await page.getByRole("button", { name: `第${number + 1}题` }).click();
  }
  await page.getByRole("button", { name: "我要交卷" }).click();
  await page.waitForURL(/TestReportPage/);
  await page.getByText("总题数").waitFor();
  expect(journey.received("/question/submit")).toHaveLength(1);
});

// The button has the same words for the three products; the kind of product decides where it
// leads.
test.each([
  ["a set", 801, /questionSetListPage\?goodsId=801/],
  ["a camp", 901, /TrainingCampPage\?id=901/],
  ["a bank", 501, /StudyCenterPage/],
])("where %s is bought, its owner gets to study it", async (_, id, there) => {
  const page = await journey.open(
    `/pages/shopPackage/ShopDetailPage/QuestionDetailPage?id=${id}`,
    { signedIn: true },
  );
  await page.getByRole("button", { name: "去学习" }).click();
  await page.waitForURL(there);
});

test("a link that claims to be paid for opens nothing; what is then bought is open", async () => {
  const { school } = journey.app.server;
  // Setting the length to 0 empties the very array that holdings returns, so that nobody owns the
  // set at the start. Replacing it by a new array would leave the old one filled.
  for (const user of school.users) holdings({ school, user }).length = 0;
  const page = await journey.open(`${list}?goodsId=801&isPay=true`, {
    signedIn: true,
  });
  const tap = (name: string) =>
    page.getByRole("button", { name }).first().click();
  // The offer of a trial shows that isPay=true in the address hasn't been believed.
  await page.getByRole("button", { name: "试用" }).waitFor();
  await tap("解锁第 2 单元");
  await tap("立即购买");
  await page.waitForURL(/CreateOrderPage.*count=1&type=normal.*gid=801/);
  await tap("提交订单");
  await tap("立即支付");
  await tap("支付成功");
  await page.waitForURL(/MyOrderListPage/);
  // Going back returns to the list as it was opened before the purchase; unit 2 must now offer
  // practice in place of unlocking.
  await page.goBack();
  await page.getByRole("button", { name: "练习第 2 单元" }).waitFor();
});

test("a guest signs in before a set is priced", async () => {
  const page = await journey.open(`${list}?goodsId=802`);
  await page.getByRole("button", { name: "解锁第 2 单元" }).click();
  await page.waitForURL(/H5LoginPage/);
  // The login comes first, so no price has been asked for by the time its page is there.
  expect(journey.received("/order/calcPrice")).toHaveLength(0);
});
