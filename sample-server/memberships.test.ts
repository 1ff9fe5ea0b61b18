/*
 * Follows one member level of the sample student through a lapse, two purchases, a points exchange
 * and a purchase along with a book, by calling the endpoint handlers directly. The books are
 * checked after each call that returns. The days left add up from step to step, so the order of
 * the steps decides the numbers expected.
 */
import { expect, test } from "vitest";
import type { UserProfile } from "../src/common/api/user";
import type { MemberOffers } from "../src/common/api/vip_level";
import { checkBooks } from "./books";
import { handlers as pointsGoods } from "./families/integral_product";
import { handlers as order } from "./families/order";
import { handlers as bank } from "./families/question_bank";
import { handlers as user } from "./families/user";
import { handlers as vipLevel } from "./families/vip_level";
import { lapseMemberships } from "./memberships";
import { points } from "./payments";
import { createSchool } from "./school";

const handlers = { ...bank, ...order, ...pointsGoods, ...user, ...vipLevel };

test("a membership is as long as all that was bought and exchanged, and every page knows it", () => {
  const school = createSchool();
  const [student] = school.users;
  const call = { school, user: student, body: {} };
  const ask = <Reply>(path: string, body = {}) => {
    const reply = handlers[path]?.({ ...call, body }) as Reply;
    checkBooks(school);
    return reply;
  };
  const state = () => {
    // Three endpoints answer separately for the same membership, so one that missed a change shows
    // up here.
    const { level } = ask<UserProfile>("/user/personalTalentData");
    const { list } = ask<MemberOffers>("/vipLevel/list");
    const offer = list.find(({ id }) => id === 2);
    return {
      status: level?.status,
      open: offer?.user_info.open,
      opensBanks: ask("/question/isGoOpenLevel", { key: 1 }),
      // A day begins where the school is, however its clocks are set.
      days: Math.round(
        (Date.parse(level?.end_time ?? "") - Date.now()) / 86_400_000 + 0.5,
      ),
    };
  };
  const inForce = { status: 1, open: 1, opensBanks: 1 };
  const near = (days: number) => ({
    ...inForce,
    days: expect.toSatisfy((found: number) => Math.abs(found - days) <= 1),
  });
  expect(state()).toEqual(near(200));

  lapseMemberships(school);
  expect(state()).toMatchObject({ status: 2, open: 0, opensBanks: 0 });

  const before = points.balance({ school, user: student! });
  const plan = { valid_date: "month", pay_type: "yue" };
  ask("/vipLevel/createOrder", { vip_id: 2, ...plan });
  // What has lapsed doesn't count: the new month starts now, not at the old end.
  expect(state()).toEqual(near(30));
  ask("/vipLevel/createOrder", { vip_id: 2, ...plan });
  // The second month starts where the first one ends, so 30 and 30 make 60.
  expect(state()).toEqual(near(60));
  // What comes with a membership comes once.
  expect(points.balance({ school, user: student! })).toBe(before + 200);

  ask("/IntegralProduct/exchange", { id: 4, number: 1 });
  // The exchanged goods add a week to the 60 days.
  expect(state()).toEqual(near(67));
  const book = { product_id: 303, attr_id: 3031, number: 1, type: "normal" };
  expect(() =>
    ask("/order/create", { ...book, level_id: 2, ...plan, valid_date: "ever" }),
  ).toThrow("会员套餐不存在");
  ask("/order/create", { ...book, level_id: 2, ...plan });
  // 67 and 30 make 97, which also shows that the refused order before this one added nothing.
  expect(state()).toEqual(near(97));
});
