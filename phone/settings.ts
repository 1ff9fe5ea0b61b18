/** Settings of the phones' shells, beside those of the build in `src/settings.ts`. The README explains them. */
import { readFileSync } from "node:fs";
import { dirname, join, resolve } from "node:path";
import type { PlistObject } from "plist";

const { env } = process;

/** What a vendor's package is wrapped in, and the keys it needs. */
interface ServiceSettings {
  /** The classes that implement the service. */
  android?: string;
  ios?: string;
  [key: string]: unknown;
}

interface Vendors {
  /** Folders of packages with native code, as seen from the file. */
  packages: string[];
  /** Addresses by which other apps return to this one on iPhones. */
  schemes: string[];
  /** Apps whose presence iPhones may be asked for. */
  asks: string[];
  /** Further keys of `Info.plist`, and further rights, on iPhones. */
  info: PlistObject;
  entitlements: PlistObject;
  /** Addresses of the Maven servers that have the packages for Android. */
  repositories: string[];
  /** What the manifests of those leave open. */
  placeholders: Record<string, string | number>;
  services: Record<string, ServiceSettings>;
}

const readJson = (path: string) => JSON.parse(readFileSync(path, "utf8"));

const file = env.PHONE_SERVICES ?? "";
const vendors: Vendors = {
  packages: [],
  schemes: [],
  asks: [],
  info: {},
  entitlements: {},
  repositories: [],
  placeholders: {},
  services: {},
  ...(file && readJson(file)),
};

const version = env.VITE_APP_VERSION ?? "1.0.0";
const [major = 0, minor = 0, patch = 0] = version.split(".").map(Number);

export const phone = {
  appId: env.PHONE_APP_ID ?? "com.quorvel.school",
  name: env.PHONE_APP_NAME ?? "Quorvel",
  version,
  /** By this, phones and shops tell a newer app from an older one. */
  build: major * 10_000 + minor * 100 + patch,
  /** The first that have `color-mix()`, `dvh`, `inert`, and tell when no file was chosen. */
  oldest: { webView: 113, ios: "16.4" },
  /** Who signs the app for iPhones. */
  appleTeam: env.PHONE_APPLE_TEAM,
  /** Where the projects are made. */
  folder: env.PHONE_FOLDER ?? ".",
  webDir: `${env.QUORVEL_DIST || "dist"}-phone`,
  /** Where the app is served to browsers. Links that lead there open in the app. */
  webAppUrl: env.VITE_WEB_APP_URL ?? "",
  /** So it is when a school is tried out on the local network. */
  hasPlainServer: /^http:\/\/[^/]/i.test(env.VITE_SERVER_BASE_URL ?? ""),
  ...vendors,
  packages: vendors.packages.map((path) => {
    const folder = resolve(dirname(file), path);
    const { name }: { name: string } = readJson(join(folder, "package.json"));
    return { name, folder };
  }),
};
