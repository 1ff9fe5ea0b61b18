/**
 * The app as phones run it, on a stand-in for their native side. That answers whatever a test wants: late, with a
 * refusal, or not at all.
 */
import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import type { Page } from "playwright-core";
import { turnAway, useJourney, type Journey, type PhoneOptions } from "./app";

/** The script that the shell puts into the page on a real phone. */
const nativeBridge = readFileSync(
  createRequire(import.meta.url).resolve(
    "@capacitor/android/capacitor/src/main/assets/native-bridge.js",
  ),
  "utf8",
);

type Options = Record<string, unknown>;
/** What a method of a plugin answers. An error is a refusal; its `code` reaches the app. */
type Answer = (options: Options) => unknown;
export type Native = Record<string, Record<string, Answer>>;

export interface Phone {
  page: Page;
  /** The options of every call of this method, in order. */
  asked: (plugin: string, method: string) => Options[];
  /** What the phone has stored. */
  stored: Map<string, string>;
  /** What lies in the app's cache, by its address. */
  files: Files;
  /** Something happens on the phone, and the plugin tells those who listen. */
  tell: (plugin: string, event: string, data?: Options) => Promise<void>;
  /** The student opens another app, behind which the phone ends this one. */
  leaveForGood: () => Promise<void>;
  /** The student opens another app and returns by the phone's list of apps. */
  leaveAndReturn: () => Promise<void>;
}

/** A refusal as plugins make them. */
export function refusal(message: string, code?: string): Error {
  return Object.assign(new Error(message), { code });
}

interface Message {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: { eventName?: string };
}

interface NativeScope {
  askNative: (...call: unknown[]) => Promise<object>;
  Capacitor: { fromNative: (result: object) => void };
  listeners: Message[];
}

/** Runs in the page: what the app says to the phone goes to the test. */
function layNativeSide({ headers, ios }: { headers: object; ios: boolean }) {
  const scope = window as unknown as NativeScope;
  const listeners: Message[] = [];
  const postMessage = async (sent: string | Message) => {
    const message: Message = typeof sent === "string" ? JSON.parse(sent) : sent;
    const { callbackId, pluginId, methodName, options } = message;
    if (!pluginId) return;
    if (methodName === "addListener") {
      listeners.push(message);
      return;
    }
    // As on phones, where that of the app's own pages goes with the others'.
    if (methodName === "forgetWebPages") sessionStorage.clear();
    const answer = await scope.askNative(pluginId, methodName, options);
    scope.Capacitor.fromNative({
      callbackId,
      pluginId,
      methodName,
      save: false,
      ...answer,
    });
  };
  Object.assign(window, {
    listeners,
    Capacitor: { PluginHeaders: headers, isLoggingEnabled: false },
    ...(ios
      ? { webkit: { messageHandlers: { bridge: { postMessage } } } }
      : { androidBridge: { postMessage } }),
  });
}

type Files = Map<string, Buffer>;

/** The phone asks the merchant's server itself, past the rules for pages of other addresses. */
export async function send(
  { url, method, headers, text, file }: Options,
  base: string,
  files: Files = new Map(),
): Promise<unknown> {
  const reply = await fetch(new URL(`${url}`, base), {
    method: `${method}`,
    headers: headers as Record<string, string>,
    body: file ? new Uint8Array(files.get(`${file}`) ?? []) : `${text}`,
  });
  return { status: reply.status, text: await reply.text() };
}

async function download(url: unknown): Promise<unknown> {
  const reply = await fetch(`${url}`);
  return {
    status: reply.status,
    headers: Object.fromEntries(reply.headers),
    data: Buffer.from(await reply.arrayBuffer()).toString("base64"),
  };
}

const addressOf = (path: unknown) => `file:///cache/${path}`;

async function downloadTo(files: Files, { url, path }: Options) {
  const reply = await fetch(`${url}`);
  if (reply.status !== 200) return {};
  files.set(addressOf(path), Buffer.from(await reply.arrayBuffer()));
  return { file: addressOf(path) };
}

function cache(files: Files): Native[string] {
  const bytes = (data: unknown) => Buffer.from(`${data}`, "base64");
  return {
    writeFile: ({ path, data }) => {
      const uri = addressOf(path);
      files.set(uri, bytes(data));
      return { uri };
    },
    appendFile: ({ path, data }) => {
      const uri = addressOf(path);
      files.set(uri, Buffer.concat([files.get(uri) ?? bytes(""), bytes(data)]));
    },
    deleteFile: ({ path, directory }) =>
      void files.delete(directory ? addressOf(path) : `${path}`),
    rmdir: ({ path }) => {
      const inside = [...files.keys()].filter((address) =>
        address.startsWith(`${addressOf(path)}/`),
      );
      if (!inside.length) throw refusal("none", "OS-PLUG-FILE-0008");
      for (const address of inside) files.delete(address);
    },
  };
}

function ordinaryPhone(
  stored: Map<string, string>,
  files: Files,
  base: string,
  ios = false,
): Native {
  return {
    App: {
      getInfo: () => ({
        name: "Quorvel",
        id: "com.quorvel.school",
        build: "20301",
        version: "2.3.1",
      }),
      getLaunchUrl: () => undefined,
      exitApp: () => undefined,
      minimizeApp: () => undefined,
    },
    Device: {
      getInfo: () => ({
        platform: ios ? "ios" : "android",
        operatingSystem: ios ? "ios" : "android",
        model: ios ? "iPhone14,5" : "Redmi 9A",
        manufacturer: ios ? "Apple" : "Xiaomi",
        osVersion: "12",
        isVirtual: false,
        webViewVersion: "140",
      }),
    },
    Preferences: {
      keys: () => ({ keys: [...stored.keys()] }),
      get: ({ key }) => ({ value: stored.get(`${key}`) ?? null }),
      set: ({ key, value }) => void stored.set(`${key}`, `${value}`),
      remove: ({ key }) => void stored.delete(`${key}`),
      clear: () => stored.clear(),
    },
    Network: {
      getStatus: () => ({ connected: true, connectionType: "wifi" }),
    },
    CapacitorHttp: { get: ({ url }) => download(url) },
    Filesystem: cache(files),
    Phone: {
      send: (options) => send(options, base, files),
      download: (options) => downloadTo(files, options),
      forgetWebPages: () => undefined,
      services: () => ({ names: [] }),
      permission: () => ({ state: "authorized" }),
      openSettings: () => undefined,
    },
  };
}

/** Like `useJourney`, with the build for phones. `open` takes what this phone answers in its own way. */
export function usePhone() {
  const journey: Journey = useJourney({ forPhones: true });

  async function open(
    route?: string,
    {
      native = {},
      stored = new Map<string, string>(),
      ...options
    }: PhoneOptions & { native?: Native; stored?: Map<string, string> } = {},
  ): Promise<Phone> {
    const calls: { plugin: string; method: string; options: Options }[] = [];
    const files: Files = new Map();
    const plugins = ordinaryPhone(stored, files, journey.app.url, options.ios);
    for (const [plugin, answers] of Object.entries(native)) {
      plugins[plugin] = { ...plugins[plugin], ...answers };
    }
    if (options.signedIn) {
      journey.signIn("test-session", options.signedIn);
      stored.set("token", '"test-session"');
    }
    const headers = Object.entries(plugins).map(([name, answers]) => ({
      name,
      methods: [
        ...Object.keys(answers).map((method) => ({
          name: method,
          rtype: "promise",
        })),
        { name: "addListener", rtype: "callback" },
        { name: "removeListener" },
      ],
    }));

    const prepare = async (page: Page) => {
      await page.exposeFunction(
        "askNative",
        async (plugin: string, method: string, options: Options) => {
          calls.push({ plugin, method, options });
          try {
            const data = await plugins[plugin]?.[method]?.(options);
            return { success: true, data };
          } catch (error) {
            const { message, code } = error as Error & { code?: string };
            return { success: false, error: { message, code } };
          }
        },
      );
      const set = JSON.stringify({ headers, ios: options.ios ?? false });
      await page.addInitScript({
        content: `(${layNativeSide})(${set});\n${nativeBridge}`,
      });
      await options.prepare?.(page);
    };

    const page = await journey.open(route, {
      ...options,
      signedIn: false,
      prepare,
    });
    return {
      page,
      stored,
      files,
      asked: (plugin, method) =>
        calls
          .filter((call) => call.plugin === plugin && call.method === method)
          .map(({ options }) => options),
      tell: (plugin, event, data = {}) =>
        page.evaluate(
          ({ plugin, event, data }) => {
            const { listeners, Capacitor } = window as unknown as NativeScope;
            for (const { options, ...call } of listeners) {
              if (call.pluginId !== plugin) continue;
              if (options.eventName !== event) continue;
              Capacitor.fromNative({
                ...call,
                save: true,
                success: true,
                data,
              });
            }
          },
          { plugin, event, data },
        ),
      async leaveForGood() {
        await page.evaluate(turnAway, [true]);
        await page.close();
      },
      leaveAndReturn: () => page.evaluate(turnAway, [true, false]),
    };
  }

  return { journey, open };
}
