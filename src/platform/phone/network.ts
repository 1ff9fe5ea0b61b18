/**
 * The phone itself asks the servers. They needn't let its app in, as they would have to for pages of other addresses.
 */
import { CapacitorHttp, type HttpOptions } from "@capacitor/core";
import { Network } from "@capacitor/network";
import {
  networkTimeout,
  transportError,
  type HttpReply,
  type NetworkType,
} from "../network";
import { fromBase64, toBase64 } from "./base64";

export * from "../network";

/** Phones also judge whether a network leads anywhere. They may be wrong, so any is worth a try. */
export async function getNetworkType(): Promise<NetworkType> {
  return (await Network.getStatus()).connectionType;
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

async function send(url: string, options: Omit<HttpOptions, "url">) {
  const answer = CapacitorHttp.request({
    ...options,
    url: new URL(url, location.href).href,
    connectTimeout: networkTimeout,
    readTimeout: networkTimeout,
  });
  // Those times begin anew with every piece that arrives. This one doesn't.
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_, reject) => {
    const error = new DOMException("no answer", "TimeoutError");
    timer = setTimeout(() => reject(error), networkTimeout);
  });
  try {
    return await Promise.race([answer, timeout]);
  } catch (error) {
    throw transportError(error);
  } finally {
    clearTimeout(timer);
  }
}

export async function sendJson(
  url: string,
  options: {
    method: string;
    headers: Record<string, string>;
    data: unknown;
  },
): Promise<HttpReply> {
  const { status, data } = await send(url, {
    method: options.method,
    headers: { "Content-Type": "application/json", ...options.headers },
    data: JSON.stringify(options.data),
  });
  // Only what calls itself JSON has been parsed.
  if (typeof data !== "string") return { status, body: data };
  try {
    return { status, body: JSON.parse(data) };
  } catch {
    return { status, body: undefined };
  }
}

async function formPart([key, value]: [string, FormDataEntryValue]) {
  if (typeof value === "string") return { type: "string", key, value };
  return {
    type: "base64File",
    key,
    value: await toBase64(value),
    contentType: value.type || "application/octet-stream",
    // It is written into the form as it stands.
    fileName: encodeURIComponent(value.name),
  };
}

export async function sendForm(url: string, form: FormData): Promise<number> {
  const { status } = await send(url, {
    method: "POST",
    headers: { "Content-Type": "multipart/form-data" },
    dataType: "formData",
    data: await Promise.all([...form].map(formPart)),
  });
  return status;
}

export async function downloadFile(url: string): Promise<Blob> {
  const { status, data, headers } = await send(url, { responseType: "blob" });
  if (status !== 200 || typeof data !== "string") {
    throw new Error("文件下载失败，请稍后重试");
  }
  const type = Object.entries(headers).find(
    ([name]) => name.toLowerCase() === "content-type",
  );
  return fromBase64(data, type?.[1] ?? "");
}
