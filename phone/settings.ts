/** Settings of the phones' shells, beside those of the build in `src/settings.ts`. */
const { env } = process;

/** What a vendor's package is wrapped in, and the keys it needs. */
interface ServiceSettings {
  /** The classes that implement the service. */
  android?: string;
  ios?: string;
  [key: string]: unknown;
}

export const phone = {
  appId: env.PHONE_APP_ID ?? "com.quorvel.school",
  name: env.PHONE_APP_NAME ?? "Quorvel",
  /** Where the projects are made. */
  folder: env.PHONE_FOLDER ?? ".",
  webDir: `${env.QUORVEL_DIST ?? "dist"}-phone`,
  services: {} as Record<string, ServiceSettings>,
};
