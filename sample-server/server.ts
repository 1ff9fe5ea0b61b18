/** Answers the merchant server's protocol from memory: envelopes, pictures and the object store. */
import type { IncomingMessage, ServerResponse } from "node:http";
import { storeObject, storedObject } from "./object_store";
import { addSampleBookings } from "./booking/sample_bookings";
import { addSampleCodes } from "./catalogue/redeem_codes";
import { closeSalesAt } from "./catalogue/sale_times";
import { joinHandlers } from "./handlers";
import { sendMedia } from "./media";
import { drawPicture } from "./pictures";
import { studyPicture } from "./pictures/study_pictures";
import { webPages } from "./web_pages";
import { salesOf } from "./payments";
import { addSampleOrders } from "./shop/sample_orders";
import { createSchool, Refusal, type Handlers, type School } from "./school";

/**
 * Vite expands this when it transforms the module, so a new file directly in families joins the
 * server by exporting handlers.
 */
const families = import.meta.glob<{ handlers: Handlers }>("./families/*.ts", {
  eager: true,
});
const handlers = joinHandlers(
  Object.values(families).map((family) => family.handlers),
);

/** Lets a test stand in for one path: to delay, to refuse, or to answer something else. */
export type Interference = (
  body: Record<string, unknown>,
  answer: () => unknown,
) => unknown;

export interface SampleServer {
  school: School;
  interfere: Map<string, Interference>;
  /** Deals with a request; false when it is not for this server. */
  handle: (
    request: IncomingMessage,
    response: ServerResponse,
  ) => Promise<boolean>;
}

async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk as Buffer);
  return Buffer.concat(chunks);
}

function parseObject(text: string): Record<string, unknown> {
  // An empty body counts as an empty object. Broken JSON throws a SyntaxError, which ends as the
  // general server error, while an array, null or a bare value is refused as a wrong format.
  const value: unknown = JSON.parse(text || "{}");
  if (typeof value !== "object" || value === null || Array.isArray(value)) {
    throw new Refusal("请求格式错误");
  }
  return value as Record<string, unknown>;
}

/** For pages that this server hasn't sent, such as those of the app on a phone. */
function withWholeAddresses(reply: string, school: string): string {
  return reply.replace(
    /(?<=[",])\/(?=(pictures|media|object-store)\/)/g,
    `${school}/`,
  );
}

/** `withOrders`: the sample student has shopped and booked classes before. */
export function createSampleServer({ withOrders = false } = {}): SampleServer {
  const school = createSchool();
  closeSalesAt();
  if (withOrders) {
    addSampleOrders(school);
    addSampleCodes(school);
    addSampleBookings(school);
  }
  const interfere: SampleServer["interfere"] = new Map();

  // Failures also become envelopes, so the HTTP status is 200 either way and the app must read the
  // status inside.
  async function answer(path: string, request: IncomingMessage) {
    try {
      const body = parseObject((await readBody(request)).toString());
      // Recorded before the checks below, so refused requests show up too, but not bodies that
      // failed to parse.
      school.received.push({
        path,
        body,
        headers: request.headers,
        at: Date.now(),
      });
      const handler = handlers[path];
      if (!handler) throw new Refusal(`接口不存在 ${path}`);
      if (!body.m_id) throw new Refusal("缺少参数 m_id");
      // Orders that nobody has paid in time give back their coupons and goods, whoever looks first.
      salesOf(school);
      // The header holds the bare token. Without a known one the user is undefined, and signedIn
      // refuses with 430.
      const userId = school.sessions.get(String(request.headers.authorization));
      const user = school.users.find(({ id }) => id === userId);
      const run = () =>
        handler({ school, body, user, origin: request.headers.origin });
      // An interference may call run itself, late or not at all. If it returns null or undefined
      // directly, the real handler runs as well; a promise is taken as the answer even when it
      // resolves to nothing.
      const data = await (interfere.get(path)?.(body, run) ?? run());
      // JSON.stringify would leave out an undefined field, so data becomes null.
      return { status: 200, msg: "ok", data: data ?? null };
    } catch (error) {
      if (error instanceof Refusal) {
        return { status: error.status, msg: error.message, data: null };
      }
      console.error(path, error);
      return { status: 400, msg: "服务器错误", data: null };
    }
  }

  async function handle(
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<boolean> {
    const { pathname } = new URL(request.url ?? "/", "http://localhost");
    if (pathname.startsWith("/api/") && request.method === "POST") {
      // "/api/question/answer" becomes "/question/answer", the form in which handlers and
      // interfere are keyed.
      const envelope = await answer(pathname.slice("/api".length), request);
      const reply = JSON.stringify(envelope);
      const { origin, host } = request.headers;
      const isOwnPage = origin?.endsWith(`//${host}`);
      response
        .writeHead(200, { "content-type": "application/json" })
        .end(isOwnPage ? reply : withWholeAddresses(reply, `http://${host}`));
      return true;
    }
    if (pathname.startsWith("/pictures/")) {
      // Ready-made pictures are looked up by the path as sent; drawn ones get it decoded, so that
      // names in Chinese arrive readable.
      const readyMade = studyPicture(pathname);
      response
        .writeHead(200, {
          "content-type": readyMade ? "image/webp" : "image/svg+xml",
          "cache-control": "max-age=3600",
        })
        .end(readyMade ?? drawPicture(decodeURIComponent(pathname)));
      return true;
    }
    const webPage = webPages[pathname];
    if (webPage) {
      response.writeHead(200, { "content-type": "text/html" }).end(webPage);
      return true;
    }
    if (pathname.startsWith("/media/")) {
      sendMedia(pathname, request, response);
      return true;
    }
    if (pathname.startsWith("/object-store")) {
      if (request.method === "POST") {
        const body = await readBody(request);
        const status = await storeObject(
          school,
          body,
          request.headers["content-type"] ?? "",
        );
        response.writeHead(status).end();
        return true;
      }
      // The last part of the path is the key; an unknown one gives 404 with no body.
      const object = storedObject(school, pathname.split("/").at(-1) ?? "");
      response
        .writeHead(object ? 200 : 404, {
          "content-type": object?.type || "application/octet-stream",
        })
        .end(object?.bytes);
      return true;
    }
    // Leaves the request to whatever comes next, such as the built app's files.
    return false;
  }

  return { school, interfere, handle };
}
