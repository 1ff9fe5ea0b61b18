/** What every family of the sample server builds on: users, sessions, refusals and state. */

/** A refusal in the server's own terms: a status of the envelope, with a message. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 400,
  ) {
    super(message);
  }
}

export interface SampleUser {
  id: number;
  mobile: string;
  password: string;
  nickname: string;
}

export interface ReceivedRequest {
  path: string;
  body: Record<string, unknown>;
  headers: Record<string, unknown>;
  at: number;
}

/** One running school. Families keep their own data through `schoolState`. */
export interface School {
  users: SampleUser[];
  /** Session tokens and the ids of their users. */
  sessions: Map<string, number>;
  /** Everything the app has sent, for tests that ask what arrived. */
  received: ReceivedRequest[];
}

export interface Call<Body = Record<string, unknown>> {
  school: School;
  body: Body;
  /** The signed-in user; handlers behind `signedIn` always have one. */
  user: SampleUser | undefined;
  /** Where the app was opened: links lead there. */
  origin?: string;
}

/** A call by somebody who is signed in. */
export type UserCall<Body = Record<string, unknown>> = Call<Body> & {
  user: SampleUser;
};

export type Handler = (call: Call) => unknown;
export type Handlers = Record<string, Handler>;

/** Wraps a handler that needs a session. */
export function signedIn<Reply, Body = Record<string, unknown>>(
  // The endpoint alone says what the reply must be, so that a mistake shows where it is made.
  handle: (call: UserCall<Body>) => NoInfer<Reply>,
): (call: Call<Body>) => Reply {
  return (call) => {
    const { user } = call;
    if (!user) throw new Refusal("未登录", 430);
    return handle({ ...call, user });
  };
}

export const sampleLogin = {
  mobile: "13800138000",
  smsCode: "123456",
  password: "quorvel123",
};

export function createSchool(): School {
  return {
    users: [
      {
        id: 1001,
        mobile: sampleLogin.mobile,
        password: sampleLogin.password,
        nickname: "林小满",
      },
    ],
    sessions: new Map(),
    received: [],
  };
}

/** Nobody once the account is closed. */
export const sampleStudent = ({ users }: School): SampleUser | undefined =>
  users.find(({ mobile }) => mobile === sampleLogin.mobile);

/** Data of one family, made afresh for each running school. */
export function schoolState<T>(create: (school: School) => T) {
  const states = new WeakMap<School, T>();
  return (school: School): T => {
    let state = states.get(school);
    if (state === undefined) {
      state = create(school);
      states.set(school, state);
    }
    return state;
  };
}

/** The same for data that each user has of their own. */
export function userState<T>(create: (user: SampleUser) => T) {
  const states = schoolState(() => new Map<number, T>());
  return ({ school, user }: { school: School; user: SampleUser }): T => {
    const ofUsers = states(school);
    let state = ofUsers.get(user.id);
    if (state === undefined) {
      state = create(user);
      ofUsers.set(user.id, state);
    }
    return state;
  };
}

/* ---------- reading a body ---------- */

export function textOf<Body extends object>(
  body: Body,
  name: keyof Body & string,
): string {
  const value = body[name];
  return typeof value === "string" || typeof value === "number"
    ? String(value)
    : "";
}

export function numberOf<Body extends object>(
  body: Body,
  name: keyof Body & string,
): number {
  return Number(textOf(body, name)) || 0;
}

/** A field that the real server insists on. */
export function requiredText<Body extends object>(
  body: Body,
  name: keyof Body & string,
): string {
  const value = textOf(body, name);
  if (!value) throw new Refusal(`缺少参数 ${name}`);
  return value;
}

export function requiredNumber<Body extends object>(
  body: Body,
  name: keyof Body & string,
): number {
  const value = numberOf(body, name);
  if (!value) throw new Refusal(`缺少参数 ${name}`);
  return value;
}

/** How many pieces are wanted. */
export function requiredCount<Body extends object>(
  body: Body,
  name: keyof Body & string,
): number {
  const count = numberOf(body, name);
  if (!Number.isInteger(count) || count < 1) throw new Refusal("数量不正确");
  return count;
}

interface PageBody {
  page?: unknown;
  limit?: unknown;
}

/** One page of a list, by the body's `page` and `limit`. */
export function pageOf<T>(list: T[], body: PageBody): T[] {
  const page = numberOf(body, "page") || 1;
  const limit = numberOf(body, "limit") || 10;
  return list.slice((page - 1) * limit, page * limit);
}

/** The same in the form that carries totals. */
export function pagedList<T>(list: T[], body: PageBody) {
  const limit = numberOf(body, "limit") || 10;
  return {
    data: pageOf(list, body),
    total: list.length,
    current_page: numberOf(body, "page") || 1,
    last_page: Math.max(1, Math.ceil(list.length / limit)),
  };
}
