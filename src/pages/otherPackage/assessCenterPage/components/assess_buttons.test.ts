/*
 * Each row gives the surroundings, the server's three values and a price, and names the buttons
 * expected from `assessButtons` in their order.
 */
import { expect, test } from "vitest";
import { assessButtons } from "./assess_buttons";

/**
 * Signed in by default; a row for a guest spreads `guest` last to override that.
 */
const shop = { isShop: true, isCollege: false, isLogin: true };
const college = { ...shop, isShop: false, isCollege: true };
const guest = { isLogin: false };

/** `pay_mode`, `power` and `answer_count`, as the server may write them. */
test.each<[string, object, [unknown, unknown, unknown], number, string[]]>([
  ["a guest", { ...shop, ...guest }, [2, 0, 0], 0, ["立即抢购 login"]],
  ["what is sold", shop, [1, 0, 3], 9, ["立即抢购 buy"]],
  ["what is given", shop, ["1", "0", 0], 0, ["免费领取 buy"]],
  ["an owner", shop, [1, 1, "0"], 9, ["开始测评 start"]],
  ["one paid later", shop, [2, 0, 0], 9, ["开始测评 start"]],
  [
    "one taken before",
    shop,
    [3, 0, 1],
    9,
    ["查看报告 reports", "开始测评 start"],
  ],
  [
    "a college's guest",
    { ...college, ...guest },
    [1, 0, 0],
    9,
    ["去学习 login"],
  ],
  ["a college", college, [1, 0, 0], 9, ["开始测评 start"]],
  ["neither", { ...college, isCollege: false }, [1, 1, 1], 9, []],
])("for %s", (_, around, [pay_mode, power, answer_count], price, wanted) => {
  // With pay mode 1, power 0 and three answers, only the purchase is offered: earlier answers
  // bring no reports button before the assessment is owned.
  const buttons = assessButtons(
    { power, assess_info: { pay_mode, answer_count } } as never,
    { sale_price: price },
    { ...shop, ...around },
  );
  expect(buttons.map(({ text, action }) => `${text} ${action}`)).toEqual(
    wanted,
  );
});
