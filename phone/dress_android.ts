/*
 * Turns a fresh Capacitor project for Android into this app's own: the pictures are swapped first,
 * then the manifest and the Gradle files are rewritten through `edit`, which throws when a text it
 * looks for is gone. It needs an untouched template, as a second run would no longer find what the
 * first has replaced. Paths under `phone/` are relative, so it must run from the project's root.
 */
import { cpSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { edit } from "./edit";
import { phone } from "./settings";

/** Opens links to the app in a browser in this one. */
function linkFilter(address: string): string {
  // `protocol` ends in a colon, which the filter must not have. An address without a path gives
  // `/`, a prefix that covers the whole host.
  const { protocol, hostname, pathname } = new URL(address);
  return `    <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data
                    android:scheme="${protocol.slice(0, -1)}"
                    android:host="${hostname}"
                    android:pathPrefix="${pathname}" />
            </intent-filter>

        `;
}

/** Gradle takes nothing in it for code. */
const quoted = (value: string | number) =>
  `'${`${value}`.replace(/['\\]/g, "\\$&")}'`;

function addVendors(project: string) {
  const servers = phone.repositories.map(
    (url) => `        maven { url = ${quoted(url)} }\n`,
  );
  // These braces end the list of repositories, so Gradle asks the vendors' servers last.
  const last = "    }\n}\n\ntask clean";
  edit(join(project, "build.gradle"), { [last]: servers.join("") + last });

  const values = Object.entries(phone.placeholders).map((pair) =>
    pair.map(quoted).join(": "),
  );
  // In Groovy `[]` is an empty list and not a map, so the line is left out altogether.
  if (values.length === 0) return;
  edit(join(project, "app/build.gradle"), {
    "defaultConfig {": `defaultConfig {\n        manifestPlaceholders = [${values.join(", ")}]`,
  });
}

export function dressAndroid(project: string) {
  const main = join(project, "app/src/main");
  const resources = join(main, "res");
  // The template's own icons and launch pictures.
  for (const name of readdirSync(resources)) {
    if (!/^(drawable|mipmap)/.test(name)) continue;
    rmSync(join(resources, name), { recursive: true });
  }
  rmSync(join(resources, "values/ic_launcher_background.xml"));
  // Must follow the removal, or our own pictures would go too.
  cpSync("phone/android/res", resources, { recursive: true });

  // Only what follows our opening `<manifest …>` tag is used, closing tag included, so it can
  // replace the template's `</manifest>`.
  const ours = readFileSync("phone/android/AndroidManifest.xml", "utf8");
  edit(join(main, "AndroidManifest.xml"), {
    'android:allowBackup="true"':
      'android:allowBackup="false"\n        android:dataExtractionRules="@xml/data_extraction_rules"',
    // Phones cut the one icon to their own shape.
    '\n        android:roundIcon="@mipmap/ic_launcher_round"': "",
    "</activity>": `${phone.webAppUrl ? linkFilter(phone.webAppUrl) : ""}</activity>`,
    "</manifest>": ours.slice(ours.indexOf(">", ours.indexOf("<manifest")) + 1),
  });
  // Older phones can't draw the icon.
  edit(join(project, "variables.gradle"), {
    "minSdkVersion = 24": "minSdkVersion = 26",
  });
  // The line break keeps `versionCode 1` from matching the start of a longer number. Version 2.3.1
  // gets the code 20301.
  edit(join(project, "app/build.gradle"), {
    "versionCode 1\n": `versionCode ${phone.build}\n`,
    'versionName "1.0"': `versionName "${phone.version}"`,
  });
  addVendors(project);
}
