/*
 * Follows a student's delivery addresses through the list, the form and the page where points are
 * exchanged for goods. Most tests begin by arranging the server, through direct calls or by
 * replacing the answer of a path, then work in the browser and read the addresses back from the
 * server. The tests depend on the address at 文三路, which the server has from the start with id 1.
 * What links the pages is the picked address: it has to survive editing, yet give way once it is
 * deleted.
 */
import { expect, test } from "vitest";
import type { DeliveryAddress } from "../src/common/api/address";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const addresses = () =>
  journey.call("/address/list") as Promise<DeliveryAddress[]>;
/**
 * With default 2 the new address does not take over: the exchange page goes on offering 文三路 until
 * another one is picked or saved.
 */
const addSecondAddress = () =>
  journey.call("/address/editAddress", {
    name: "王小明",
    phone: "13900001111",
    region: "北京市-北京市-东城区",
    address: "东直门 8 号",
    default: 2,
  });
const notebook =
  "/pages/shopPackage/CreateOrderPage/exchangeCreateOrderPage?gid=1&count=1";
const list = "/pages/userPackage/MyAddressListPage/MyAddressListPage";

test("a student without an address adds one on the way and has the goods sent there", async () => {
  // Removes the address the student starts with, so the exchange has nothing to send to.
  await journey.call("/address/deleteAddress", { id: 1 });
  const page = await journey.open(notebook, { signedIn: true });
  const exchange = page.getByRole("button", { name: "确认兑换" });
  const close = () => page.getByRole("button", { name: "确定" }).click();
  await exchange.click();
  await page.getByText("请选择收货地址").waitFor();
  await close();

  await page.getByRole("button", { name: "请填写收货地址" }).click();
  await page.getByRole("button", { name: "添加新地址" }).click();
  await page.getByLabel("收货人").fill("王小明");
  // Seven digits must be refused on saving; the corrected number follows in the same form.
  await page.getByRole("textbox", { name: "手机号" }).fill("1390000");
  const save = page.getByRole("button", { name: "保存" });
  await save.click();
  await page.getByText("请输入正确的手机号").waitFor();
  await close();
  await page.getByRole("textbox", { name: "手机号" }).fill("13900001111");

  await page.getByRole("button", { name: "所在地区" }).click();
  const sheet = page.getByRole("dialog", { name: "所在地区" });
  // 天津市 is the name of the municipality and also of the city within it, so the first match is
  // taken.
  await sheet.getByRole("button", { name: "天津市" }).first().click();
  await sheet.getByText("河东区").waitFor();
  await sheet.getByRole("button", { name: "河东区" }).click();
  // Another province starts from its first city and district.
  await sheet.getByRole("button", { name: "河北省" }).click();
  // The new province's cities must have arrived before confirming, or the earlier choice could
  // still be the one confirmed.
  await sheet.getByText("石家庄市").waitFor();
  await sheet.getByRole("button", { name: "确认" }).click();
  await page.getByText("河北省-石家庄市-长安区").waitFor();
  await page.getByLabel("详细地址").fill("中山路 1 号");
  await save.click();
  await page.getByText("保存成功").waitFor();
  await close();

  // Saving leads back to the exchange page with the new address already chosen; region and street
  // are joined without a blank.
  await page.getByText("河北省-石家庄市-长安区中山路 1 号").waitFor();
  // A double click must not spend the points twice; the list of exchanges below holds a single
  // one.
  await exchange.dblclick();
  await page.waitForURL(/userPackage\/MyOrderListPage/);
  const [address] = await addresses();
  // The form was not asked to make it the default; as the sole address it has become so by itself.
  expect(address).toMatchObject({ name: "王小明", default: 1 });
  const sent = journey.received("/IntegralProduct/exchange");
  expect(sent.map(({ body }) => body)).toEqual([
    { m_id: 61, id: 1, number: 1, address_id: address?.id },
  ]);
});

test("an address is written with blanks between its words, and a number pasted in any form", async () => {
  const page = await journey.open(list, { signedIn: true });
  await page.getByRole("button", { name: "编辑" }).click();
  const phone = page.getByRole("textbox", { name: "手机号" });
  // Without its blanks the second form has 11 digits, but with them 13 characters. Limiting the
  // length before removing the blanks would cut off the end of the number.
  for (const pasted of ["+86 139 0000 1111", "139 0000 1111"]) {
    await phone.fill("");
    await page.keyboard.insertText(pasted);
    expect(await phone.inputValue()).toBe("13900001111");
  }
  // One digit too many changes nothing, wherever it is typed.
  for (const place of ["Home", "End"]) {
    // The field is full with 11 digits. Typed at the start, "22" must not push the last digits out
    // either; the saved number proves it.
    await phone.press(place);
    await phone.pressSequentially("22");
  }
  const typed = [
    [page.getByLabel("收货人"), " Mary Ann "],
    [page.getByLabel("详细地址"), "文三路 100 号 12 301 "],
  ] as const;
  for (const [field, text] of typed) {
    await field.fill("");
    // Typed key by key, because a field that trims at every key would swallow the blank in "Mary "
    // before "Ann" follows. fill() would not reveal that.
    await field.pressSequentially(text);
  }
  await page.getByRole("button", { name: "保存" }).click();
  await page.getByText("保存成功").waitFor();
  // Blanks at the ends are gone and those between the words are kept.
  expect(await addresses()).toMatchObject([
    { name: "Mary Ann", phone: "13900001111", address: "文三路 100 号 12 301" },
  ]);
});

test("an address that was picked and then deleted is not ordered to", async () => {
  await addSecondAddress();
  const page = await journey.open(notebook, { signedIn: true });
  // The first click opens the list, the second picks the other address and returns, and the third
  // opens the list again from the picked address.
  await page.getByRole("button", { name: "文三路" }).click();
  await page.getByRole("button", { name: "东直门" }).click();
  await page.getByRole("button", { name: "东直门" }).click();
  // Every card has a delete button of its own, so the search is narrowed to the card concerned.
  const card = page.getByRole("listitem").filter({ hasText: "东直门" });
  await card.getByRole("button", { name: "删除" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await card.waitFor({ state: "detached" });
  // Going back without picking anew must not leave the deleted address on the page; it falls back
  // to the one that remains.
  await page.goBack();
  await page.getByRole("button", { name: "文三路" }).waitFor();
});

test("goods go to the address saved last, also when the server names it by a text", async () => {
  await addSecondAddress();
  // run() does the real saving; just the id in the answer becomes a text, for example "2" instead
  // of 2. Comparing it strictly with the ids in the list would find no address.
  journey.app.server.interfere.set("/address/editAddress", (_, run) => {
    const saved = run() as DeliveryAddress;
    return { ...saved, id: String(saved.id) };
  });
  const page = await journey.open(notebook, { signedIn: true });
  await page.getByRole("button", { name: "文三路" }).click();
  const card = page.getByRole("listitem").filter({ hasText: "东直门" });
  await card.getByRole("button", { name: "编辑" }).click();
  await page.getByLabel("详细地址").fill("新街 2 号");
  await page.getByRole("button", { name: "保存" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByRole("listitem").filter({ hasText: "新街" }).waitFor();
  // No address is picked in the list. Having been saved last is enough to make it the one the
  // goods go to.
  await page.goBack();
  await page.getByRole("button", { name: "确认兑换" }).click();
  await page.waitForURL(/userPackage\/MyOrderListPage/);
  // Looked up by its new street, since the id is what the exchange is checked against.
  const saved = (await addresses()).find(({ address }) => /新街/.test(address));
  expect(journey.bodies("/IntegralProduct/exchange")).toMatchObject([
    { address_id: saved?.id },
  ]);
});

test("what is saved after the student has left the form shows in the list", async () => {
  const page = await journey.open(list, { signedIn: true });
  await page.getByRole("button", { name: "编辑" }).click();
  await page.getByLabel("详细地址").fill("新街 2 号");
  let answer = () => {};
  const left = new Promise<void>((resolve) => (answer = resolve));
  // The server starts saving only when answer() is called, so the form has surely been left before
  // the change exists.
  journey.app.server.interfere.set("/address/editAddress", (_, run) =>
    left.then(run),
  );
  await page.getByRole("button", { name: "保存" }).click();
  await page.goBack();
  // The list first shows the old street. It must refresh itself once the late save is done.
  await page.getByText("文三路").waitFor();
  answer();
  await page.getByText("新街 2 号").waitFor();
});

test("an address that could not be read is not saved as a second one", async () => {
  const { interfere } = journey.app.server;
  // The form cannot read the address it should edit. If it still offered to save, blank fields
  // without an id might be stored as a new address.
  interfere.set("/address/idAddress", () => {
    throw new Refusal("系统繁忙");
  });
  const page = await journey.open(list, { signedIn: true });
  await page.getByRole("button", { name: "编辑" }).click();
  const retry = page.getByRole("button", { name: "重试" });
  await retry.waitFor();
  expect(await page.getByRole("button", { name: "保存" }).count()).toBe(0);
  interfere.delete("/address/idAddress");
  await retry.click();
  await page.getByLabel("详细地址").fill("新街 2 号");
  // What the layer has dealt with is no success.
  interfere.set("/address/editAddress", () => {
    throw new Refusal("请先开通会员", 115);
  });
  const save = page.getByRole("button", { name: "保存" });
  await save.click();
  await page.getByRole("button", { name: "取消" }).click();
  expect(await page.getByText("保存成功").count()).toBe(0);
  interfere.delete("/address/editAddress");
  await save.click();
  await page.getByText("保存成功").waitFor();
  // One entry, still with id 1: the address was changed in place, and neither the failed reading
  // nor the refused save has added another.
  expect(await addresses()).toMatchObject([{ id: 1, address: "新街 2 号" }]);
});

test("an address that was deleted, with only the answer lost, is gone from the list", async () => {
  // run() deletes first and the refusal comes after it, so the page is told of a failure although
  // the address is gone. The page has to read the list again rather than trust the error.
  journey.app.server.interfere.set("/address/deleteAddress", (_, run) => {
    run();
    throw new Refusal("网络请求异常");
  });
  // An empty list is answered as an object instead of an array, and the page must take that for
  // "no addresses" too.
  journey.app.server.interfere.set("/address/list", (_, run) => {
    const left = run() as DeliveryAddress[];
    return left.length ? left : {};
  });
  const page = await journey.open(list, { signedIn: true });
  await page.getByRole("button", { name: "删除" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("文三路").waitFor({ state: "detached" });
});
