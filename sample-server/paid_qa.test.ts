/*
 * Plays paid questions through with three people: the sample student asks, a teacher answers and
 * another user pays to listen. Requests go straight to the order and question handlers, and a
 * phone payment counts only once `pay` has reported it to the ledger. The clock stands still
 * unless `later` moves it, so deadlines can be checked to the second. After each test the ledger
 * must add up.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PaymentTicket } from "../src/common/api/order";
import type {
  QaAnswererRow,
  QaQuestion,
  QaReplyVersion,
  QaUserInfo,
} from "../src/common/api/paid_qa";
import { findOrRegister } from "./families/login";
import { handlers as orderHandlers } from "./families/order";
import { handlers as qaHandlers } from "./families/paid_qa";
import { joinHandlers } from "./handlers";
import { checkLedger, ledger, settle, wallet } from "./payments";
import { createSchool, type SampleUser, type School } from "./school";

const handlers = joinHandlers([orderHandlers, qaHandlers]);
let school: School;
let student: SampleUser;
let teacher: SampleUser;
let other: SampleUser;

beforeEach(() => {
  // Only Date is replaced; real timers such as setTimeout keep running by themselves.
  vi.useFakeTimers({ toFake: ["Date"] });
  school = createSchool();
  student = school.users[0]!;
  teacher = findOrRegister(school, "13900000001");
  other = findOrRegister(school, "13900000002");
});
afterEach(() => {
  checkLedger(school);
  vi.useRealTimers();
});

/**
 * Without a user, the call is that of a visitor who hasn't signed in.
 */
function send<Reply>(
  user: SampleUser | undefined,
  path: string,
  body: Record<string, unknown>,
): Reply {
  return handlers[path]?.({ school, user, body }) as Reply;
}
/**
 * The ledger finds the sale by its payment string alone, so no user is needed.
 */
const pay = ({ payment }: PaymentTicket) =>
  settle({ school, user: undefined, body: { payment } });
/**
 * Counts from the faked present, so calls add up: 23 and then 1 make 24 hours.
 */
const later = (hours: number) =>
  vi.setSystemTime(Date.now() + hours * 3_600_000);
const look = (user: SampleUser | undefined, ask_id: number) =>
  send<QaQuestion>(user, "/PaidQa/detail", { ask_id });
/**
 * Type 1 lists what the user asked, 2 what they paid to see, 3 what they are to answer.
 */
const mine = (user: SampleUser, type: number) =>
  send<QaQuestion[]>(user, "/PaidQa/myAskReply", { type, limit: 99 });

/** The teacher applies at a topic and is admitted. */
function admitTeacher(): QaAnswererRow {
  const form = {
    product_id: 1305,
    name: "新老师",
    mobile: "13900000001",
    code: "123456",
    job_title: "讲师",
    intro: "你好",
  };
  expect(() =>
    send(teacher, "/PaidQa/addAnswerer", { ...form, code: "000000" }),
  ).toThrow("验证码错误");
  // Goes through only if the attempt with the wrong code left nothing behind. A second application
  // is refused, so this helper, and with it `askTeacher`, can run once per school.
  send(teacher, "/PaidQa/addAnswerer", form);
  expect(() => send(teacher, "/PaidQa/addAnswerer", form)).toThrow("已经是");
  const row = send<QaAnswererRow[]>(teacher, "/PaidQa/answererlist", {
    product_id: 1305,
  }).find(({ is_myself }) => is_myself);
  if (!row) throw new Error("not admitted");
  return row;
}

const words = { ask_info: "怎么学？", is_anonymous: 0, is_show: 1 };

/**
 * Only makes the order: the question stays unpaid until the ticket goes to `pay`. The ticket's
 * `order_id` is used as `ask_id` from then on.
 */
function askTeacher(more: object = {}): PaymentTicket {
  return send(student, "/PaidQa/add", {
    ...words,
    answerer_id: admitTeacher().id,
    pay_type: "ali",
    ...more,
  });
}

const reply = (ask_id: number, more: object = {}) =>
  send(teacher, "/PaidQa/reply", {
    ask_id,
    reply_way: 1,
    reply_text: "每天学一点",
    ...more,
  });

const listen = (user: SampleUser, id: number) =>
  send<PaymentTicket>(user, "/order/create", {
    ask_reply_id: id,
    pay_type: "wx",
  });

test("an unpaid question is its asker's alone; paid again with other words it reaches the answerer", () => {
  const first = askTeacher();
  const id = first.order_id;
  expect(look(student, id).pay_status).toBe(0);
  for (const user of [teacher, other, undefined]) {
    expect(() => look(user, id)).toThrow("问题不存在");
  }
  // Paying again may change the words. The question keeps its id, but the ticket holds a payment
  // of its own.
  const second = send<PaymentTicket>(student, "/PaidQa/rePay", {
    ...words,
    ask_id: id,
    ask_info: "先学什么？",
    pay_type: "wx",
  });
  expect(second.order_id).toBe(id);
  pay(second);
  // The first order can't be paid as well.
  expect(() => pay(first)).toThrow("已支付");
  // The full 72 hours are left, 259,200 seconds, and can be compared exactly because the clock
  // stands still.
  expect(mine(teacher, 3)[0]).toMatchObject({
    id,
    ask_info: "先学什么？",
    can_reply: 1,
    answer_end_time_diff: 72 * 3600,
  });
  // One of the two was not asked in this test.
  expect(mine(teacher, 3)).toHaveLength(2);
});

test("a question can be changed once, and only until it is answered", () => {
  const ticket = askTeacher();
  pay(ticket);
  const change = () =>
    send(student, "/PaidQa/edit", { ...words, ask_id: ticket.order_id });
  change();
  expect(change).toThrow("1 次");
  // The refused second change isn't counted.
  expect(look(student, ticket.order_id).update_count).toBe(1);
  // One that has an answer, and was never changed.
  expect(() => send(student, "/PaidQa/edit", { ...words, ask_id: 10 })).toThrow(
    "答主已回答",
  );
});

test("an answer is locked until the listener has paid, once; the asker earns by it", () => {
  const ticket = askTeacher({ is_anonymous: 1 });
  const id = ticket.order_id;
  pay(ticket);
  reply(id, { reply_imgs: "/a.png,/b.png" });
  for (const user of [other, undefined]) {
    // The reply shows that there is an answer, by status 1, but its text and pictures come back
    // empty.
    expect(look(user, id)).toMatchObject({
      user: { nickname_two: "匿名用户" },
      view_power: 0,
      status: 1,
      reply_text: "",
      reply_imgs: [],
    });
    expect(() => send(user, "/PaidQa/replyLog", { ask_id: id })).toThrow();
    const rows = send<QaQuestion[]>(user, "/PaidQa/qalist", {
      product_id: 1305,
    });
    expect(rows.map((row) => row.id)).toContain(id);
    // The whole list is searched as text, so that the answer can't slip out through a field nobody
    // thought of.
    expect(JSON.stringify(rows)).not.toMatch(/每天学一点|[ab]\.png/);
  }
  const before = wallet.balance({ school, user: student });
  // Both orders are made before either is paid, which is allowed, since only a payment opens the
  // answer.
  const tickets = [listen(other, id), listen(other, id)];
  pay(tickets[0]!);
  // Delivery refuses before the sale is marked as paid or the money counted, so the ledger still
  // adds up.
  expect(() => pay(tickets[1]!)).toThrow("已经可以查看");
  expect(() => listen(other, id)).toThrow("已经可以查看");
  expect(look(other, id)).toMatchObject({
    view_power: 1,
    reply_text: "每天学一点",
    reply_imgs: ["/a.png", "/b.png"],
    watch_str: "1人围观",
  });
  expect(mine(other, 2).map((question) => question.id)).toEqual([id]);
  expect(wallet.balance({ school, user: student })).toBeGreaterThan(before);
});

test("an answer can be amended for a day, and every version is kept", () => {
  const ticket = askTeacher();
  const id = ticket.order_id;
  // Until the question is paid, the answerer can't find it either.
  expect(() => reply(id)).toThrow("问题不存在");
  pay(ticket);
  // Neither of these refusals leaves a version behind: the log below holds two.
  expect(() => reply(id, { reply_text: " " })).toThrow("请输入");
  expect(() => reply(id, { reply_way: 2 })).toThrow("reply_audio");
  reply(id);
  later(23);
  reply(id, { reply_way: 2, reply_audio: "/v.wav", is_show: 0 });
  // Exactly 24 hours after the first answer the time is up. The amendment an hour ago didn't start
  // a new day.
  later(1);
  expect(look(teacher, id).can_reply).toBe(0);
  expect(() => reply(id)).toThrow("不能回答");
  const log = send<QaReplyVersion[]>(student, "/PaidQa/replyLog", {
    ask_id: id,
  });
  // The newest version comes first: the recording, then the text.
  expect(log.map(({ reply_way }) => reply_way)).toEqual([2, 1]);
  // The answerer has closed it to others.
  expect(() => listen(other, id)).toThrow("问题不存在");
});

test("what nobody answers within three days is paid back", () => {
  const ticket = askTeacher();
  pay(ticket);
  // 71.9 hours are still in time; 0.2 more make 72.1, which is past the limit of 72.
  later(71.9);
  expect(look(student, ticket.order_id).pay_status).toBe(1);
  later(0.2);
  expect(() => reply(ticket.order_id)).toThrow("不能回答");
  expect(look(student, ticket.order_id)).toMatchObject({
    pay_status: 2,
    status: 0,
    answer_end_time_diff: 0,
  });
  expect(mine(teacher, 3)).toEqual([]);
  // The test never waits, so no timer can have paid the money back: the calls above must have
  // brought it about. The whole price of 5 is returned.
  expect(ledger(school)).toMatchObject({
    phoneMoney: 0,
    sales: [{ state: "refunded", refunded: 5 }],
  });
});

test("the sample student has questions in every state, asked and to answer, under whatever name", () => {
  student.nickname = "小满";
  const asked = mine(student, 1);
  // Each state is three digits: "112" is paid, answered, and answered by a recording; "000" is
  // unpaid, with no answer.
  const states = new Set(
    asked.map(
      ({ pay_status, status, reply_way }) =>
        `${pay_status}${status}${reply_way}`,
    ),
  );
  expect([...states].sort()).toEqual(["000", "100", "111", "112", "200"]);
  expect(asked.length).toBeGreaterThan(10);
  expect(asked[0]!.user.nickname_two).toBe("小满");
  const toAnswer = mine(student, 3);
  // In turn: still waiting, answered but open to amendment, and answered for good. Other rows may
  // stand among them.
  expect(toAnswer.map(({ status, can_reply }) => [status, can_reply])).toEqual(
    expect.arrayContaining([
      [0, 1],
      [1, 1],
      [1, 0],
    ]),
  );
  expect(send<QaUserInfo>(student, "/PaidQa/userInfo", {})).toMatchObject({
    role: 1,
    ask_count: asked.length,
  });
});
