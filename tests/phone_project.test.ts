/*
 * Builds Android and iPhone projects in a temporary folder and checks the files that come out. A
 * services file and a small vendor package are written there first; each call of make then puts
 * the settings into the environment, loads the project builder anew and hands back a reader for
 * the finished project. The tests parse what they read or search it as text, so a file that is
 * missing or not well-formed fails them too. The last group starts the script as a process of its
 * own, to see its exit status and what it says of bad settings.
 */
import { spawnSync } from "node:child_process";
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { DOMParser, type Element } from "@xmldom/xmldom";
import plist from "plist";
import { afterAll, afterEach, beforeAll, expect, test, vi } from "vitest";

/**
 * Made while the module loads, not in beforeAll, because the settings below already need its path.
 */
const folder = mkdtempSync(join(tmpdir(), "phone-"));
const vendor = "@phone-project-test/vendor";
const services = { wxpay: { android: "school.phone.Pay", appId: "wx01" } };
/**
 * What a complete school sets; tests override single entries. The name holds an ampersand and
 * apostrophes, which XML and Android's texts each escape in their own way, and the web address has
 * a path, which must reach the links.
 */
const school = {
  PHONE_FOLDER: folder,
  PHONE_SERVICES: join(folder, "services.json"),
  PHONE_APP_ID: "example.school.app",
  PHONE_APP_NAME: "Tom & 'Jerry'",
  PHONE_APPLE_TEAM: "ABCDE12345",
  VITE_APP_VERSION: "2.3.1",
  VITE_WEB_APP_URL: "https://app.school.example/study/",
  VITE_SERVER_BASE_URL: "https://server.example",
};

beforeAll(() => {
  // Keys are paths within the folder. The vendor's package has parts for both systems, and the
  // placeholder with an apostrophe, a dollar sign and a backslash tries out the quoting in the
  // Gradle file.
  const files = {
    "services.json": JSON.stringify({
      packages: ["vendor"],
      schemes: ["wx01"],
      asks: ["weixin"],
      info: { VendorKey: "k1", UIBackgroundModes: ["remote-notification"] },
      entitlements: {
        "aps-environment": "production",
        "com.apple.developer.associated-domains": ["applinks:pay.example"],
      },
      repositories: ["https://maven.example/public"],
      placeholders: { PUSH_KEY: "it's $1 \\", PUSH_ID: 7 },
      services,
    }),
    "vendor/package.json": JSON.stringify({
      name: vendor,
      capacitor: { android: { src: "android" }, ios: { src: "ios" } },
    }),
    "vendor/Package.swift": "",
    "vendor/android/build.gradle": "",
    "vendor/android/src/main/AndroidManifest.xml": "<manifest />",
    "vendor/ios/Pay.swift": "",
  };
  for (const [name, text] of Object.entries(files)) {
    // The ".." takes off the file's name, leaving its directory. For services.json that is the
    // folder itself, which exists already and is tolerated because of recursive.
    mkdirSync(join(folder, name, ".."), { recursive: true });
    writeFileSync(join(folder, name), text);
  }
});
afterEach(() => void vi.unstubAllEnvs());
afterAll(() => {
  rmSync(folder, { recursive: true });
  // Removes the whole scope directory, not just the package in it, so the scope in the vendor's
  // name must belong to this test alone.
  rmSync(join("node_modules", vendor, ".."), { recursive: true });
});

/**
 * Settings given here win over those of the school, as they are spread last. The reader stays
 * bound to its project, so a test can hold one for each system.
 */
async function make(system: "android" | "ios", settings = {}) {
  for (const [name, value] of Object.entries({ ...school, ...settings })) {
    vi.stubEnv(name, `${value}`);
  }
  // Without this, a second call would get the module already loaded, with whatever it had taken
  // from the environment of an earlier test. The stubs must be in place before the import.
  vi.resetModules();
  const { makeProject } = await import("../phone/project");
  const project = makeProject(system);
  return (file: string) => readFileSync(join(project, file), "utf8");
}

/** The elements of a file that would not be read if it were not well-formed. */
function elements(text: string, tag: string): Element[] {
  const file = new DOMParser().parseFromString(text, "text/xml");
  return [...file.getElementsByTagName(tag)];
}

/** Joins the manifest of the app. */
const merged = "capacitor-cordova-android-plugins/src/main/AndroidManifest.xml";

const nameOf = (element: Element) => element.getAttribute("android:name");

test("Android's project has our name, links and packages, and asks for no more than the app needs", async () => {
  const read = await make("android");
  const manifest = read("app/src/main/AndroidManifest.xml");
  const gradle = read("capacitor.settings.gradle");
  // Gradle's settings name each package by its directory, relative to the project, so the reader
  // can follow these paths directly.
  const plugins = [...gradle.matchAll(/new File\('(.+)'\)/g)].map(
    ([, path = ""]) => path,
  );
  // Android merges the manifests of libraries into that of the app, so a permission wanted by a
  // package counts as one of the app's.
  const manifests = plugins.map((path) =>
    read(`${path}/src/main/AndroidManifest.xml`),
  );
  // Name and highest SDK version form one text. A missing version joins as nothing, which is why
  // most of the expected names end in a space, while the storage permission ends in 28.
  const permissions = [manifest, ...manifests]
    .flatMap((text) => elements(text, "uses-permission"))
    .map((each) =>
      [nameOf(each), each.getAttribute("android:maxSdkVersion")].join(" "),
    );
  expect(permissions.sort()).toEqual(
    [
      "ACCESS_COARSE_LOCATION ",
      "ACCESS_FINE_LOCATION ",
      "ACCESS_NETWORK_STATE ",
      "CAMERA ",
      "INTERNET ",
      "MODIFY_AUDIO_SETTINGS ",
      "RECORD_AUDIO ",
      "WRITE_EXTERNAL_STORAGE 28",
    ].map((name) => `android.permission.${name}`),
  );
  expect(gradle).toContain("include ':phone-project-test-vendor'");
  expect(gradle).toContain("include ':quorvel-phone'");
  // One of another generation would ask for another version.
  const tools = ["", ...plugins].flatMap(
    (path) =>
      read(join(path, "build.gradle")).match(/tools\.build:gradle:[\d.]+/g) ??
      [],
  );
  // Files without such a line, like the vendor's empty one, add nothing. One distinct version must
  // remain, and a size of 0 would fail as well.
  expect(new Set(tools).size).toBe(1);

  const [link] = elements(manifest, "data");
  expect(`${link}`).toContain('android:host="app.school.example"');
  expect(`${link}`).toContain('android:pathPrefix="/study/"');
  const [name] = elements(
    read("app/src/main/res/values/strings.xml"),
    "string",
  );
  // The parser has already turned the XML entity back into an ampersand. The backslashes remain,
  // since Android itself needs them before apostrophes in a text.
  expect(name?.textContent).toBe("Tom & \\'Jerry\\'");
  const build = read("app/build.gradle");
  expect(build).toContain('applicationId "example.school.app"');
  // Version 2.3.1 gives 2 × 10000 + 3 × 100 + 1 = 20301. The line break makes sure that no further
  // digit follows.
  expect(build).toContain("versionCode 20301\n");
  expect(build).toContain('versionName "2.3.1"');
  expect(build).toContain(
    String.raw`manifestPlaceholders = ['PUSH_KEY': 'it\'s $1 \\', 'PUSH_ID': '7']`,
  );
  // What stands before "allprojects" serves the build tools, what follows serves the packages. The
  // vendor's repository may appear in the second part but not in the first.
  const [forTools, forPackages] = read("build.gradle").split("allprojects");
  expect(forPackages).toContain(
    "maven { url = 'https://maven.example/public' }",
  );
  expect(forTools).not.toContain("maven.example");

  const config = JSON.parse(read("app/src/main/assets/capacitor.config.json"));
  expect(config.plugins.Phone.services).toEqual(services);
  expect(read(merged)).not.toContain("usesCleartextTraffic");
  expect(config.android.allowMixedContent).toBe(false);
  // Some phones count their web views from 1, and all would be too old.
  expect(config.android).not.toHaveProperty("minWebViewVersion");
  expect(config.server).not.toHaveProperty("errorPath");
});

test("every resource that Android's project names is there", async () => {
  const read = await make("android");
  const resources = "app/src/main/res";
  const files = readdirSync(join(folder, "android", resources), {
    recursive: true,
    encoding: "utf8",
  }).filter((name) => name.endsWith(".xml"));
  const texts = files.map((name) => read(join(resources, name)));
  // Two kinds of resources count. A file loses its qualifier and ending, so
  // mipmap-anydpi-v26/ic_launcher.xml becomes mipmap/ic_launcher; a child of a resources element
  // becomes its tag and name, such as string/app_name. Text between elements has no getAttribute
  // and leaves a harmless entry.
  const defined = new Set([
    ...files.map((name) => name.replace(/-[^/]+|\.xml$/g, "")),
    ...texts
      .flatMap((text) => elements(text, "resources"))
      .flatMap(({ childNodes }) => [...childNodes] as Element[])
      .map((each) => `${each.nodeName}/${each.getAttribute?.("name")}`),
  ]);
  // References stand either in an attribute or as the content of an element, hence two groups, of
  // which one is filled. Those to Android's own resources have a colon after the @ and don't
  // match.
  const named = [...texts, read("app/src/main/AndroidManifest.xml")]
    .join()
    .matchAll(/"@(\w+\/[\w.]+)"|>@(\w+\/[\w.]+)</g);
  const missing = [...named]
    .map(([, attribute, content]) => attribute ?? content ?? "")
    .filter((name) => !defined.has(name));
  expect(missing).toEqual([]);
  expect(defined).toContain("mipmap/ic_launcher");
});

test("the project for iPhones has our name, texts, pictures and packages", async () => {
  // Kept from before the build, to show further down that making a project leaves the bridge's own
  // package as it was.
  const bridge = readFileSync("phone/bridge/Package.swift", "utf8");
  const read = await make("ios");
  // Further keys are allowed, but the lists must match as a whole: the app's own "audio" comes
  // first, then the vendor's mode.
  expect(plist.parse(read("App/App/Info.plist"))).toMatchObject({
    CFBundleDisplayName: "Tom & 'Jerry'",
    CFBundleURLTypes: [{ CFBundleURLSchemes: ["wx01"] }],
    LSApplicationQueriesSchemes: ["weixin"],
    NSCameraUsageDescription: expect.stringContaining("扫码"),
    PHPhotoLibraryPreventAutomaticLimitedAccessAlert: true,
    UIBackgroundModes: ["audio", "remote-notification"],
    UILaunchStoryboardName: "LaunchScreen",
    VendorKey: "k1",
  });
  expect(read("App/App/Info.plist")).not.toContain("NSAllowsArbitraryLoads");
  expect(plist.parse(read("App/App/App.entitlements"))).toEqual({
    "aps-environment": "production",
    "com.apple.developer.associated-domains": [
      "applinks:app.school.example",
      "applinks:pay.example",
    ],
  });
  const project = read("App/App.xcodeproj/project.pbxproj");
  // Splitting at a text that occurs twice gives three pieces. The tab and the semicolon enclose
  // the setting, so a longer value wouldn't pass for it.
  for (const setting of [
    "CODE_SIGN_ENTITLEMENTS = App/App.entitlements",
    "CURRENT_PROJECT_VERSION = 20301",
    "DEVELOPMENT_TEAM = ABCDE12345",
    "MARKETING_VERSION = 2.3.1",
    "PRODUCT_BUNDLE_IDENTIFIER = example.school.app",
  ]) {
    // For trying out and for shops.
    expect(project.split(`\t${setting};`)).toHaveLength(3);
  }

  expect(new Set(project.match(/(?<=DEPLOYMENT_TARGET = )[\d.]+/g))).toEqual(
    new Set(["16.4"]),
  );
  // An Xcode project mentions a resource once where the build file is defined and once in the list
  // of the phase that copies it.
  expect(project.match(/PrivacyInfo\.xcprivacy in Resources/g)).toHaveLength(2);
  read("App/App/PrivacyInfo.xcprivacy");

  const packages = read("App/CapApp-SPM/Package.swift");
  for (const [, path = ""] of packages.matchAll(/path: "(.+)"/g)) {
    // Swift resolves these paths from the directory of the package that names them, so they are
    // followed from there.
    const file = join(folder, "ios/App/CapApp-SPM", path, "Package.swift");
    expect(existsSync(file), file).toBe(true);
  }
  expect(packages).toContain('"PhoneProjectTestVendor"');
  expect(packages).toContain('"QuorvelPhone"');
  expect(readFileSync("phone/bridge/Package.swift", "utf8")).toBe(bridge);
  // Otherwise the app would have two Capacitors, or none.
  const capacitor = /\.product\(name: "Capacitor", package: ".+"\)/;
  expect(bridge).toContain(packages.match(capacitor)?.[0]);

  const assets = "App/App/Assets.xcassets";
  for (const name of ["AppIcon.appiconset", "Splash.imageset"]) {
    const { images } = JSON.parse(read(`${assets}/${name}/Contents.json`));
    for (const { filename } of images) read(`${assets}/${name}/${filename}`);
  }
});

// In the first case the vendor's entitlements are still there without a web address; in the second
// nothing is left to ask for, and the setting must be absent.
test.each([
  [{ VITE_WEB_APP_URL: "" }, true],
  [{ VITE_WEB_APP_URL: "", PHONE_SERVICES: "" }, false],
])("with %j, iPhones are asked for entitlements: %s", async (settings, are) => {
  const read = await make("ios", settings);
  const project = read("App/App.xcodeproj/project.pbxproj");
  expect(project.includes("CODE_SIGN_ENTITLEMENTS")).toBe(are);
});

// The counterpart of the checks above: a server reached by plain http loosens the rules of both
// systems, which https leaves strict.
test("a school without a certificate can be tried out on the local network", async () => {
  const plain = { VITE_SERVER_BASE_URL: "http://192.168.1.20:5173/api" };
  const android = await make("android", plain);
  expect(android(merged)).toContain('android:usesCleartextTraffic="true"');
  const config = android("app/src/main/assets/capacitor.config.json");
  expect(JSON.parse(config).android.allowMixedContent).toBe(true);
  const ios = await make("ios", plain);
  expect(plist.parse(ios("App/App/Info.plist"))).toMatchObject({
    NSAppTransportSecurity: { NSAllowsArbitraryLoads: true },
  });
});

// The child gets just PATH, the folder and the case's settings, so the developer's own environment
// can't fill a gap. An address may be absent or lack its scheme, and the message must name the
// setting concerned.
test.each([
  [{}, "VITE_SERVER_BASE_URL"],
  [{ VITE_SERVER_BASE_URL: "server.example" }, "VITE_SERVER_BASE_URL"],
  [{ VITE_SERVER_BASE_URL: "https://server.example" }, "VITE_PICTURE_BASE_URL"],
  [
    {
      VITE_SERVER_BASE_URL: "http://192.168.1.20:5173/api",
      VITE_PICTURE_BASE_URL: "pictures.example",
    },
    "VITE_PICTURE_BASE_URL",
  ],
])("nothing is built with %j", (settings, named) => {
  const { status, stderr } = spawnSync("node", ["scripts/phone.mjs", "ios"], {
    encoding: "utf8",
    env: { PATH: process.env.PATH, PHONE_FOLDER: folder, ...settings },
  });
  expect(status).toBe(1);
  expect(stderr).toContain(named);
});
