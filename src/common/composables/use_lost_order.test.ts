/*
 * Drives `useLostOrder` against a pretend server whose whole state is the array `orders`. `make`
 * puts a new order in front, and `buy` purchases through a fresh composable, as another visit to
 * the page would. A sender that throws after `make` has lost its answer, one that throws without
 * it has made nothing. Ids count up from the single order present at the outset, so the numbers
 * that a test expects tell which order each purchase was given.
 */
import { settledTicket, type PaymentTicket } from "@/common/api/order";
import { userPersonalTalentData, type UserProfile } from "@/common/api/user";
import { useUserStore } from "@/common/store/user_store";
import { Refused } from "@/common/utils/errors";
import { PageLeft } from "@/common/utils/stay";
import { clearStorage, writeStorage } from "@/platform/storage";
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { useLostOrder } from "./use_lost_order";

/**
 * Raising this makes the page count as left.
 */
let visit = 0;
vi.mock("@/platform/pages", () => ({ currentVisit: () => visit }));
vi.mock("@/platform/dialogs", () => ({ showMessage: vi.fn() }));
vi.mock("@/common/api/user", () => ({
  userPersonalTalentData: vi.fn(),
  userBindPushClientid: async () => undefined,
}));

const lost = new Error("网络连接失败");
let orders: { id: number; name: string }[];
let isOffline: boolean;

/** The app starts anew, and the profile has yet to come. */
function start(student: number) {
  writeStorage("token", `token of ${student}`);
  vi.mocked(userPersonalTalentData).mockResolvedValue({
    id: student,
  } as UserProfile);
  setActivePinia(createPinia());
  isOffline = false;
}

function make(name = "book") {
  const order = { id: orders.length + 1, name };
  orders.unshift(order);
  return settledTicket(order);
}

/** On a page of its own; answers the order that the student is told of. */
async function buy(
  send: () => PaymentTicket | false = make,
  ...payment: boolean[]
) {
  const place = useLostOrder({
    thing: () => "book",
    newest: async () => (isOffline ? Promise.reject(lost) : [...orders]),
    isSame: ({ name }) => name === "book",
  });
  const ticket = await place(async () => send(), settledTicket);
  payment.forEach((isPaying) => place.paying(isPaying));
  return ticket && ticket.order_id;
}

const fails = (error: Error, meanwhile?: () => unknown) => () => {
  meanwhile?.();
  throw error;
};

async function buyAndGoOffline() {
  // `make` returns an object, so this makes order 2 and then cuts off the list as well. The search
  // right after the error fails too, and the try stays open.
  const send = fails(lost, () => (isOffline = !!make()));
  await expect(buy(send)).rejects.toBe(lost);
  isOffline = false;
}

beforeEach(() => {
  // The age of a try is taken from `Date.now()`, which moves with the fake timers.
  vi.useFakeTimers();
  clearStorage();
  orders = [{ id: 1, name: "book" }];
  start(1);
});
afterEach(() => vi.useRealTimers());

test.each([
  ["lost", fails(lost, make)],
  ["empty", () => make() && ({} as PaymentTicket)],
])(
  "an order whose answer is %s is found at once, and the next is another",
  async (_, send) => {
    // Order 2 is found right after the failure, which settles the try; the next two purchases make
    // 3 and 4.
    expect([await buy(send), await buy(), await buy()]).toEqual([2, 3, 4]);
  },
);

test("neither an older order nor one of something else is taken for the lost one", async () => {
  // The pen takes id 2, so the book that is bought next is 3.
  await expect(buy(fails(lost, () => make("pen")))).rejects.toBe(lost);
  expect(await buy()).toBe(3);
});

test.each<[string, () => unknown, number[]]>([
  ["after a restart", () => start(1), [2, 3]],
  [
    "after another login",
    () =>
      useUserStore()
        .logout()
        .then(() => start(1)),
    [2, 3],
  ],
  ["hours later", () => vi.advanceTimersByTime(8 * 3_600_000), [2, 3]],
  ["days later", () => vi.advanceTimersByTime(48 * 3_600_000), [3, 4]],
  ["by another student", () => start(2), [3, 4]],
])(
  "purchases %s, when nothing was heard of order 2",
  async (_, between, told) => {
    await buyAndGoOffline();
    await between();
    // While the try is remembered, the first purchase is given order 2 and sends nothing. Once it
    // is too old, or belongs to another student, order 2 is passed over and 3 is made.
    expect([await buy(), await buy()]).toEqual(told);
  },
);

test("an order that was being paid when the app ended is not made again", async () => {
  expect(await buy(make, true)).toBe(2);
  start(1);
  // `paying(true)` had opened the try for order 2 again, so it is given out once more;
  // `paying(false)` closes it, and the next purchase makes 3.
  expect([await buy(make, true, false), await buy()]).toEqual([2, 3]);
});

test("whoever has left the page hears of the order with the next purchase", async () => {
  const send = fails(lost, () => make() && visit++);
  await expect(buy(send)).rejects.toBeInstanceOf(PageLeft);
  expect(await buy()).toBe(2);
});

test("nothing is sent for a student who isn't known", async () => {
  vi.mocked(userPersonalTalentData).mockRejectedValue(lost);
  await expect(buy()).rejects.toBe(lost);
  expect(orders).toHaveLength(1);
});

test.each([
  ["in words", fails(new Refused("余额不足"))],
  ["quietly", () => false as const],
])(
  "a try that is refused %s has its answer, an earlier one hasn't",
  async (_, refuse) => {
    await buy(refuse).catch(() => undefined);
    // On another phone.
    make();
    // The refusal closed its own try, so order 2 from the other phone isn't mistaken for it.
    expect(await buy()).toBe(3);

    // This try stays open with orders 1 to 3 known. The refusal that follows must put it back, or
    // order 4 would go unnoticed and the last purchase would make 5.
    await buy(fails(lost)).catch(() => undefined);
    await buy(refuse).catch(() => undefined);
    // The server has got round to it.
    make();
    expect(await buy()).toBe(4);
  },
);
