/** Dialogs, toasts, the loading mask and the upgrade dialog. `DialogHost` draws what stands here. */
import { shallowReactive } from "vue";
import { httpToHttps, isWebAddress } from "./web";

/** "dismiss": closed by the back key or Escape, which is neither of the buttons. */
export type DialogResult = "confirm" | "cancel" | "dismiss";

export interface DialogOptions {
  title?: string;
  text: string;
  confirmText?: string;
  /** Without it the dialog has one button. */
  cancelText?: string;
  confirmColor?: string;
  /** It is about the app. Any other dialog is about the page in front and goes with it. */
  outlivesPage?: boolean;
}

export interface OpenDialog extends DialogOptions {
  closed: Promise<DialogResult>;
  close: (result: DialogResult) => void;
}

export type ToastIcon = "none" | "success" | "error";

export interface UpgradeOffer {
  url: string;
  desc: string;
  force: boolean;
}

interface DialogState {
  /** Shown one after another: the first is on the screen. */
  dialogs: OpenDialog[];
  toast: { id: number; text: string; icon: ToastIcon } | undefined;
  /** Texts of the running masks; the latest is shown. */
  loading: { text: string }[];
  upgrade: UpgradeOffer | undefined;
}

export const dialogState: DialogState = shallowReactive({
  dialogs: [],
  toast: undefined,
  loading: [],
  upgrade: undefined,
});

/** Shows a dialog, after those that are already waiting, and tells how it was closed. */
export function showDialog(options: DialogOptions): Promise<DialogResult> {
  let resolve: (result: DialogResult) => void;
  const dialog: OpenDialog = {
    ...options,
    closed: new Promise((settle) => (resolve = settle)),
    close(result) {
      if (!dialogState.dialogs.includes(dialog)) return;
      dialogState.dialogs = dialogState.dialogs.filter(
        (other) => other !== dialog,
      );
      resolve(result);
    },
  };
  dialogState.dialogs = [...dialogState.dialogs, dialog];
  return dialog.closed;
}

/** The student has left the page: what it still asks or tells would be taken for the next one's. */
export function dismissPageDialogs(): void {
  for (const dialog of dialogState.dialogs) {
    if (!dialog.outlivesPage) dialog.close("dismiss");
  }
}

/** A message with a single button. Calls that fail together, as without a network, say so once. */
export async function showMessage(text: string, title?: string): Promise<void> {
  const same = dialogState.dialogs.find(
    (dialog) =>
      dialog.text === text && dialog.title === title && !dialog.cancelText,
  );
  await (same?.closed ?? showDialog({ text, title }));
}

/** A question with two buttons; true when confirmed. */
export async function askConfirm(
  options: DialogOptions & { cancelText?: string },
): Promise<boolean> {
  return (await showDialog({ cancelText: "取消", ...options })) === "confirm";
}

let toastId = 0;

/** Shows a short notice; resolves when it is gone. A newer notice replaces an older one. */
export async function showToast(
  text: string,
  {
    icon = "none",
    duration = 1500,
  }: { icon?: ToastIcon; duration?: number } = {},
): Promise<void> {
  const id = ++toastId;
  dialogState.toast = { id, text, icon };
  await new Promise((resolve) => setTimeout(resolve, duration));
  if (dialogState.toast?.id === id) dialogState.toast = undefined;
}

/** Masks the app until the returned function is called. */
export function showLoading(text = "加载中..."): () => void {
  const mask = { text };
  dialogState.loading = [...dialogState.loading, mask];
  return () => {
    dialogState.loading = dialogState.loading.filter((other) => other !== mask);
  };
}

export function showUpgrade(offer: UpgradeOffer): void {
  // Schools also name the page in Apple's shop by the address that opens it there.
  const address = offer.url.trim().replace(/^itms(-apps)?s?:/i, "https:");
  const isWhole = /^https?:\/\//i.test(address) && isWebAddress(address);
  const url = isWhole ? httpToHttps(address) : "";
  // Nobody gets past a forced offer that leads nowhere.
  dialogState.upgrade = { ...offer, url, force: offer.force && isWhole };
}
