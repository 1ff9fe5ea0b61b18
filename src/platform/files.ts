/** Files the user chooses, addressed by a local path as on a phone, and their upload; documents from the web. */
import { watch } from "vue";
import { sendForm } from "./network";
import { fetchDocument } from "./open_file";
import { topPage } from "./pages";
import { shrinkPhoto } from "./shrink_photo";
import { httpToHttps, isWebAddress } from "./web";

export interface ChosenFile {
  /** Unique and with the file's extension, so that no upload replaces another's object. */
  path: string;
  name: string;
  size: number;
  type: string;
}

const files = new Map<string, File>();

export function registerFile(file: File): ChosenFile {
  const extension = /\.[A-Za-z0-9]+$/.exec(file.name)?.[0].toLowerCase() ?? "";
  const path = `local/${uniqueName()}${extension}`;
  files.set(path, file);
  return {
    path,
    name: file.name,
    size: file.size,
    type: file.type,
  };
}

const soundEndings: Record<string, string> = {
  "audio/mpeg": "mp3",
  "audio/mp4": "m4a",
};

/** Makes a file of a recorded sound, which comes as a `data:` address, for its upload. */
export function registerSound(address: string): ChosenFile {
  const text = atob(address.slice(address.indexOf(",") + 1));
  const bytes = Uint8Array.from(text, (letter) => letter.charCodeAt(0));
  const type = /^data:([^;,]*)/.exec(address)?.[1] ?? "";
  const ending = soundEndings[type] ?? type.split("/")[1];
  return registerFile(new File([bytes], `recording.${ending}`, { type }));
}

function uniqueName(): string {
  const random = crypto.getRandomValues(new Uint32Array(3));
  return (
    Date.now().toString(36) +
    Array.from(random, (part) => part.toString(36)).join("")
  );
}

/** Lets the user choose files; an empty list when the choice is cancelled. */
export function chooseFiles({
  accept = "",
  count = 1,
}: { accept?: string; count?: number } = {}): Promise<ChosenFile[]> {
  return new Promise((resolve) => {
    const input = document.createElement("input");
    input.type = "file";
    input.accept = accept;
    input.multiple = count > 1;
    input.hidden = true;
    const chosen = new AbortController();
    const { signal } = chosen;
    const finish = () => {
      chosen.abort();
      input.remove();
      resolve([...(input.files ?? [])].slice(0, count).map(registerFile));
    };
    input.addEventListener("change", finish, { signal });
    input.addEventListener("cancel", finish, { signal });
    // Before 113, as in some apps, Chromium doesn't tell of a cancelled choice, nor do iPhones before 16.4: whoever
    // touches the page has come back without one. Not the second half of a double tap, though.
    const isOldApple =
      / OS (\d|1[0-5]|16_[0-3])[_ ]|Version\/(1[0-5]|16\.[0-3])\b/.test(
        navigator.userAgent,
      );
    const giveUp = () => {
      // These close their album before they hand over its pictures.
      if (isOldApple) setTimeout(() => signal.aborted || finish(), 1000);
      else finish();
    };
    if (
      isOldApple ||
      /Chrome\/(\d\d|10\d|11[0-2])\./.test(navigator.userAgent)
    ) {
      setTimeout(
        () =>
          addEventListener("pointerdown", giveUp, { signal, capture: true }),
        1000,
      );
    }
    document.body.append(input);
    input.click();
  });
}

export function chooseImages(count = 1): Promise<ChosenFile[]> {
  return chooseFiles({ accept: "image/*", count });
}

/** Sends a chosen file with extra form fields and gives the reply's status code. */
export async function uploadFile(options: {
  url: string;
  filePath: string;
  name: string;
  formData: Record<string, string>;
}): Promise<number> {
  const file = files.get(options.filePath);
  if (!file) throw new Error("文件不存在");
  const form = new FormData();
  for (const [key, value] of Object.entries(options.formData)) {
    form.append(key, value);
  }
  // Object stores ignore every field after the file.
  const sent = await shrinkPhoto(file);
  form.append(options.name, sent, file.name);
  // Phones lock themselves before a film has arrived, and iPhones then end its upload.
  const awake = navigator.wakeLock?.request("screen").catch(() => undefined);
  try {
    return await sendForm(options.url, form, sent.size);
  } finally {
    void awake?.then((lock) => lock?.release());
  }
}

function nameIn({ pathname }: URL): string {
  const name = pathname.split("/").at(-1) ?? "";
  try {
    return decodeURIComponent(name);
  } catch {
    // Not every server writes its names in UTF-8.
    return name;
  }
}

/** Downloads a document and opens it. Throws when there is nothing to open. */
export async function openRemoteDocument(address: string): Promise<void> {
  if (!address || !isWebAddress(address)) throw new Error("文件不存在");
  const url = new URL(httpToHttps(address), location.href);
  // Browsers leave these signs of a name as they are, which servers and iPhones refuse.
  const unwritten = /%(?![\da-f]{2})|[[\]|^]/gi;
  url.pathname = url.pathname.replace(unwritten, encodeURIComponent);
  // It would cover whatever the user has gone on to. Whoever comes back may ask for it anew, however slow it is.
  const left = new Promise<undefined>((resolve) => {
    watch(topPage, () => resolve(undefined), { once: true, flush: "sync" });
  });
  const open = await Promise.race([fetchDocument(url.href, nameIn(url)), left]);
  await open?.();
}
