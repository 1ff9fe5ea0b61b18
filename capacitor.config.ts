/** What the phones' shells are made of; `npm run phone` makes them. The README explains the settings. */
import type { CapacitorConfig } from "@capacitor/cli";
import { dependencies } from "./package.json";
import { phone } from "./phone/settings";

const config: CapacitorConfig = {
  appId: phone.appId,
  appName: phone.name,
  webDir: phone.webDir,
  includePlugins: [
    ...Object.keys(dependencies),
    ...phone.packages.map(({ name }) => name),
  ],
  server: { cleartext: phone.hasPlainServer },
  android: {
    path: `${phone.folder}/android`,
    allowMixedContent: phone.hasPlainServer,
  },
  ios: { path: `${phone.folder}/ios` },
  // Its debug lines would tell the student's token and answers.
  loggingBehavior: "none",
  backgroundColor: "#ffffffff",
  plugins: {
    // The letters are dark until a page has another header.
    SystemBars: { style: "LIGHT", initialViewportFitValueHint: "cover" },
    Phone: { services: phone.services },
  },
};

export default config;
