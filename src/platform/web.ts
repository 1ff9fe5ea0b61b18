/** Addresses from outside: only web addresses are ever opened. */

export function isWebAddress(address: unknown): address is string {
  if (typeof address !== "string") return false;
  try {
    return /^https?:$/.test(new URL(address, location.href).protocol);
  } catch {
    return false;
  }
}

/** Phones download nothing over an open line. */
export function httpToHttps(address: string): string {
  return address.replace(/^http:/i, "https:");
}

/** Opens a web address outside the app; false when it is not one. */
export function openInBrowser(address: string): boolean {
  if (!isWebAddress(address)) return false;
  window.open(address, "_blank", "noopener");
  return true;
}
