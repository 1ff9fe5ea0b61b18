/** What the journeys share: the built app with a fresh school, in a phone-sized browser. */
import { chromium, type Browser, type Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, beforeEach } from "vitest";
import { serveApp, type RunningApp } from "../sample-server/serve";
import { addSampleBookings } from "../sample-server/booking/sample_bookings";
import { campaignRules } from "../sample-server/gift_campaigns";
import { findOrRegister } from "../sample-server/families/login";
import { popups } from "../sample-server/families/shop_index";
import {
  sampleLogin,
  type ReceivedRequest,
  type UserCall,
} from "../sample-server/school";
import { findBrowser } from "./browser";

const androidPhone =
  "Mozilla/5.0 (Linux; Android 14; Pixel 7) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0 Mobile Safari/537.36";
const iPhone =
  "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.5 Mobile/15E148 Safari/604.1";

export interface PhoneOptions {
  /** Sign in as the sample student, or by this number, before the app starts. */
  signedIn?: boolean | string;
  ios?: boolean;
  width?: number;
  height?: number;
  /** The phone's time stands still until the test resumes it, for what is shown for a moment only. */
  stopClock?: boolean;
  /** As on phones whose status bar (47 pixels) and home bar (34) lie over the app. */
  edgeToEdge?: boolean;
  /** Before anything is loaded. */
  prepare?: (page: Page) => Promise<void>;
}

export interface Journey {
  app: RunningApp;
  /** Opens a phone on the given route; without one the app starts at its launch page. */
  open: (route?: string, options?: PhoneOptions) => Promise<Page>;
  /** The server takes this token for the sample student's, or for that of the student with this number. */
  signIn: (token: string, student: true | string) => void;
  /** For the server's own functions: the sample student, or the one with this number, who signs up if need be. */
  student: (mobile?: string) => UserCall;
  /** Asks the server directly, as the sample student. */
  call: (path: string, body?: Record<string, unknown>) => Promise<unknown>;
  /** What the server has received under a path, in order. */
  received: (path: string) => ReceivedRequest[];
  /** The bodies of those requests. */
  bodies: (path: string) => ReceivedRequest["body"][];
}

/**
 * Gives every test of a file its own school and phone. A test fails on an uncaught error in the page.
 * `withBookings`: the sample student has booked classes and bought cards before.
 */
export function useJourney({
  forPhones = false,
  withBookings = false,
} = {}): Journey {
  let browser: Browser;
  let errors: Error[] = [];
  const journey = {} as Journey;

  beforeAll(async () => {
    browser = await chromium.launch({
      executablePath: findBrowser(),
      args: [
        "--no-sandbox",
        "--disable-dev-shm-usage",
        // A microphone that hears a beep every second.
        "--use-fake-device-for-media-stream",
        "--use-fake-ui-for-media-stream",
      ],
    });
  });
  afterAll(() => browser.close());

  beforeEach(async () => {
    errors = [];
    const app = await serveApp({ port: 0, forPhones });
    journey.app = app;
    // Adverts and campaigns would cover a page in the middle of a journey; one that wants them puts them back.
    const { school } = app.server;
    for (const adverts of Object.values(popups(school))) adverts.length = 0;
    for (const user of school.users) campaignRules({ school, user }).length = 0;
    if (withBookings) addSampleBookings(school);
    journey.student = (mobile = sampleLogin.mobile) => ({
      school,
      user: findOrRegister(school, mobile),
      body: {},
    });
    journey.received = (path) =>
      app.server.school.received.filter((request) => request.path === path);
    journey.bodies = (path) => journey.received(path).map(({ body }) => body);
    journey.call = async (path, body = {}) => {
      const [student] = app.server.school.users;
      app.server.school.sessions.set("direct", student?.id ?? 0);
      const response = await fetch(new URL(`api${path}`, app.url), {
        method: "POST",
        headers: { authorization: "direct" },
        body: JSON.stringify({ m_id: 61, ...body }),
      });
      const { data } = (await response.json()) as { data: unknown };
      return data;
    };
    journey.signIn = (token, student) => {
      const user = app.server.school.users.find(
        ({ mobile }) => student === true || mobile === student,
      );
      if (!user) throw new Error("no such user");
      app.server.school.sessions.set(token, user.id);
    };
    journey.open = async (route, options = {}) => {
      const context = await browser.newContext({
        viewport: {
          width: options.width ?? 390,
          height: options.height ?? 844,
        },
        deviceScaleFactor: 2,
        hasTouch: true,
        isMobile: true,
        locale: "zh-CN",
        userAgent: options.ios ? iPhone : androidPhone,
      });
      const page = await context.newPage();
      page.setDefaultTimeout(30_000);
      page.on("pageerror", (error) => errors.push(error));
      if (options.signedIn) {
        journey.signIn("test-session", options.signedIn);
        await page.addInitScript(() => {
          if (sessionStorage.getItem("signed-in")) return;
          sessionStorage.setItem("signed-in", "1");
          localStorage.setItem("quorvel.token", '"test-session"');
        });
      }
      if (options.stopClock) {
        await page.clock.install({ time: Date.now() });
        await page.clock.pauseAt(Date.now() + 1000);
      }
      if (options.edgeToEdge) {
        const tools = await context.newCDPSession(page);
        await tools.send("Emulation.setSafeAreaInsetsOverride", {
          insets: { top: 47, bottom: 34 },
        });
      }
      await options.prepare?.(page);
      await page.goto(route ? `${app.url}#${route}` : app.url);
      return page;
    };
  });

  afterEach(async () => {
    await Promise.all(browser.contexts().map((context) => context.close()));
    await journey.app.close();
    if (errors[0]) throw errors[0];
  });

  return journey;
}

/** Runs in the page: the app goes out of sight, or comes back. */
export function turnAway(ways: boolean[]): void {
  for (const value of ways) {
    Object.defineProperty(document, "hidden", { value, configurable: true });
    document.dispatchEvent(new Event("visibilitychange"));
  }
}

/** The phone is offline from the moment the school has this request, until the function that is given back is called. */
export async function goOfflineAfter(
  page: Page,
  path: string,
): Promise<() => void> {
  let line: "up" | "down" | "mended" = "up";
  await page.route("**/api/**", async (route) => {
    if (line === "up" && route.request().url().endsWith(path)) {
      line = "down";
      await route.fetch();
    }
    await (line === "down" ? route.abort() : route.fallback());
  });
  return () => (line = "mended");
}

/** Puts a finger on the page and draws it to another place. The function that is given back lifts it there. */
export async function drawFinger(
  page: Page,
  from: { x: number; y: number },
  to: { x: number; y: number },
): Promise<() => Promise<unknown>> {
  const phone = await page.context().newCDPSession(page);
  const touch = (
    type: "touchStart" | "touchMove" | "touchEnd",
    ...way: number[]
  ) =>
    phone.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: way.map((part) => ({
        x: from.x + (to.x - from.x) * part,
        y: from.y + (to.y - from.y) * part,
      })),
    });
  await touch("touchStart", 0);
  for (let step = 1; step <= 10; step++) await touch("touchMove", step / 10);
  return () => touch("touchEnd");
}

/**
 * Types into the field in focus, with a word still to be chosen. Until then, Chinese keyboards on iPhones part its
 * letters by thin spaces.
 */
export async function compose(page: Page, letters: string): Promise<void> {
  const text = [...letters].join("\u2006");
  const keyboard = await page.context().newCDPSession(page);
  await keyboard.send("Input.imeSetComposition", {
    text,
    selectionStart: text.length,
    selectionEnd: text.length,
  });
}

/** What the student would send to a friend. */
export async function sharedLink(page: Page): Promise<string> {
  // This phone has no share service of its own.
  await page.evaluate(() =>
    Object.defineProperty(navigator, "share", { value: undefined }),
  );
  await page.getByRole("button", { name: "分享本页" }).click();
  const sheet = page.getByRole("dialog", { name: "分享" });
  return sheet.getByText(/^http/).innerText();
}

/** Taps an entry of the tab bar. */
export const openTab = (page: Page, name: string): Promise<void> =>
  page
    .getByRole("navigation", { name: "主导航" })
    .getByRole("button", { name })
    .click();

/** On the login page, as the sample student or by this number. */
export async function logIn(
  page: Page,
  mobile = sampleLogin.mobile,
): Promise<void> {
  await page.getByRole("textbox", { name: "手机号" }).fill(mobile);
  await page.getByLabel("验证码").fill("123456");
  await page.getByRole("checkbox").check();
  await page.getByRole("button", { name: "立即登录" }).click();
}
