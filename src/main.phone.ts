/** The app on a phone: whatever it reads without waiting is fetched from the phone before it starts. */
import { loadDeviceInfo } from "./platform/phone/device";
import { showKeyboardBar } from "./platform/phone/keyboard";
import { followLaunchLink } from "./platform/phone/launch_pages";
import { loadServices } from "./platform/phone/services";
import { soon } from "./platform/phone/soon";
import { followHeaders } from "./platform/phone/status_bar";
import { loadStoredTexts } from "./platform/phone/stored_texts";

followHeaders();
showKeyboardBar();
void soon(
  Promise.allSettled([
    loadStoredTexts().finally(followLaunchLink),
    loadDeviceInfo(),
    // Without an answer the app has none of them.
    loadServices(),
  ]),
).then(() => import("./main"));
