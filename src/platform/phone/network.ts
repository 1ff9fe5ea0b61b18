/**
 * The phone itself asks the servers. They needn't let its app in, as they would have to for pages of other addresses.
 */
import { CapacitorHttp } from "@capacitor/core";
import { Network } from "@capacitor/network";
import {
  downloadTimeout,
  networkTimeout,
  transportError,
  uploadTimeout,
  type HttpReply,
  type NetworkType,
} from "../network";
import { bridge } from "./bridge";
import { dropFile, keepFile } from "./kept_file";
import { soon } from "./soon";

export * from "../network";

/** Phones also judge whether a network leads anywhere. They may be wrong, so any is worth a try. */
export async function getNetworkType(): Promise<NetworkType> {
  return (await soon(Network.getStatus()))?.connectionType ?? "unknown";
}

export async function networkReturns(): Promise<void> {
  let returned: () => void;
  const back = new Promise<void>((resolve) => (returned = resolve));
  const look = async () => {
    if ((await getNetworkType()) !== "none") returned();
  };
  const listener = await Network.addListener("networkStatusChange", look);
  // It may have been back before anybody listened.
  void look();
  await back;
  void listener.remove();
}

/** Phones measure each silence of a server by itself. What a page waits for ends here. */
async function inTime<T>(
  answer: Promise<T>,
  limit = networkTimeout,
): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_, reject) => {
    const error = new DOMException("no answer", "TimeoutError");
    timer = setTimeout(() => reject(error), limit);
  });
  try {
    return await Promise.race([answer, timeout]);
  } catch (error) {
    throw transportError(error);
  } finally {
    clearTimeout(timer);
  }
}

/** As the phone's native side needs it. */
export const absolute = (url: string) => new URL(url, location.href).href;

export async function sendJson(
  url: string,
  options: {
    method: string;
    headers: Record<string, string>;
    data: unknown;
  },
): Promise<HttpReply> {
  const answer = bridge.send({
    url: absolute(url),
    method: options.method,
    headers: { "content-type": "application/json", ...options.headers },
    text: JSON.stringify(options.data),
  });
  const { status, text } = await inTime(answer);
  try {
    return { status, body: JSON.parse(text) };
  } catch {
    return { status, body: undefined };
  }
}

/** The form as browsers send it. Its files are only referred to, and read piece by piece later on. */
function writeForm(form: FormData): { type: string; body: Blob } {
  const boundary = `form-${Math.random().toString(36).slice(2)}`;
  const parts = [...form].flatMap(([name, value]): BlobPart[] => {
    const head = `--${boundary}\r\nContent-Disposition: form-data; name="${name}"`;
    if (typeof value === "string") return [`${head}\r\n\r\n${value}\r\n`];
    const file = `filename="${encodeURIComponent(value.name)}"`;
    const type = value.type || "application/octet-stream";
    return [`${head}; ${file}\r\nContent-Type: ${type}\r\n\r\n`, value, "\r\n"];
  });
  return {
    type: `multipart/form-data; boundary=${boundary}`,
    body: new Blob([...parts, `--${boundary}--\r\n`]),
  };
}

let forms = 0;

export async function sendForm(url: string, form: FormData): Promise<number> {
  const { type, body } = writeForm(form);
  const file = await keepFile(`forms/${++forms}`, body);
  try {
    const answer = bridge.send({
      url: absolute(url),
      method: "POST",
      headers: { "content-type": type },
      file,
    });
    return (await inTime(answer, uploadTimeout(body.size))).status;
  } finally {
    dropFile({ path: file });
  }
}

const downloadFailed = "文件下载失败，请稍后重试";

/** Gives the address of the file, which may be of any size. */
export async function downloadToCache(
  url: string,
  path: string,
): Promise<string> {
  const answer = bridge.download({ url: absolute(url), path });
  const { file } = await inTime(answer, downloadTimeout);
  if (!file) throw new Error(downloadFailed);
  return file;
}

/** For small files only: they lie in the memory several times. */
export async function downloadFile(url: string): Promise<Blob> {
  const answer = CapacitorHttp.get({
    url: absolute(url),
    responseType: "blob",
    connectTimeout: networkTimeout,
    readTimeout: networkTimeout,
  });
  const { status, data, headers } = await inTime(answer);
  if (status !== 200 || typeof data !== "string") {
    throw new Error(downloadFailed);
  }
  const type = Object.entries(headers).find(
    ([name]) => name.toLowerCase() === "content-type",
  );
  // It comes as Base64.
  return (await fetch(`data:${type?.[1] ?? ""};base64,${data}`)).blob();
}
