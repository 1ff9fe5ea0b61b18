/** The network as the app sees it: is there one, and POST of JSON. */

export type NetworkType = "none" | "wifi" | "cellular" | "unknown";

/** Time-out of the app's calls. */
export const networkTimeout = 60_000;
/** Documents may be large, and nobody knows how large. */
export const downloadTimeout = 600_000;
/** Slow networks still carry 50 kB a second. */
export const uploadTimeout = (size: number) =>
  Math.max(networkTimeout, size / 50);

export async function getNetworkType(): Promise<NetworkType> {
  return navigator.onLine ? "unknown" : "none";
}

export function networkReturns(): Promise<unknown> {
  return new Promise((resolve) =>
    addEventListener("online", resolve, { once: true }),
  );
}

export interface HttpReply {
  status: number;
  /** The parsed JSON body; undefined when the body is not JSON. */
  body: unknown;
}

/** The browsers in some apps can end a call after its time only by hand. */
function after(time: number): AbortSignal {
  if (AbortSignal.timeout) return AbortSignal.timeout(time);
  const limit = new AbortController();
  setTimeout(() => limit.abort(), time);
  return limit.signal;
}

/** Sends a request; a failed transport becomes an error with a message for the user. */
async function send(
  url: string,
  init: RequestInit,
  timeout = networkTimeout,
): Promise<Response> {
  try {
    return await fetch(url, { ...init, signal: after(timeout) });
  } catch (error) {
    throw transportError(error);
  }
}

export function transportError(cause: unknown): Error {
  const timedOut =
    cause instanceof DOMException && /^(Timeout|Abort)Error$/.test(cause.name);
  return new Error(
    timedOut ? "请求超时，请稍后重试" : "网络连接失败，请检查网络后重试",
    { cause },
  );
}

export async function sendJson(
  url: string,
  options: {
    method: string;
    headers: Record<string, string>;
    data: unknown;
  },
): Promise<HttpReply> {
  const body = JSON.stringify(options.data);
  const response = await send(url, {
    method: options.method,
    headers: { "content-type": "application/json", ...options.headers },
    body,
    // What is sent while the app goes to the background must survive its being closed. Browsers allow this
    // for small bodies only.
    keepalive: document.hidden && body.length < 10_000,
  });
  let text: string;
  try {
    text = await response.text();
  } catch (error) {
    throw transportError(error);
  }
  try {
    return { status: response.status, body: JSON.parse(text) };
  } catch {
    return { status: response.status, body: undefined };
  }
}

/** Sends a form with a file of so many bytes, and gives the status code. */
export async function sendForm(
  url: string,
  form: FormData,
  size: number,
): Promise<number> {
  const init = { method: "POST", body: form };
  return (await send(url, init, uploadTimeout(size))).status;
}

export async function downloadFile(url: string): Promise<Blob> {
  const response = await send(url, { method: "GET" }, downloadTimeout);
  if (!response.ok) throw new Error("文件下载失败，请稍后重试");
  try {
    return await response.blob();
  } catch (error) {
    throw transportError(error);
  }
}
