import { cpSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import plist, { type PlistObject } from "plist";
import { edit } from "./edit";
import { phone } from "./settings";

const info = {
  CFBundleDevelopmentRegion: "zh-Hans",
  CFBundleURLTypes: phone.schemes.map((scheme) => ({
    CFBundleURLSchemes: [scheme],
  })),
  LSApplicationQueriesSchemes: phone.asks,
  // The pages are light whatever the phone's own look is.
  UIUserInterfaceStyle: "Light",
  // Listening goes on while the phone is locked.
  UIBackgroundModes: ["audio"],
  NSCameraUsageDescription: "用于扫码、拍照上传和直播互动",
  NSMicrophoneUsageDescription: "用于录音作答和直播互动",
  NSPhotoLibraryUsageDescription: "用于选择要上传的图片",
  // Whoever has allowed some photos only would be asked for more at each start.
  PHPhotoLibraryPreventAutomaticLimitedAccessAlert: true,
  NSPhotoLibraryAddUsageDescription: "用于将海报和二维码保存到相册",
  ...(phone.hasPlainServer && {
    NSAppTransportSecurity: { NSAllowsArbitraryLoads: true },
    NSLocalNetworkUsageDescription: "用于连接本地网络中的学校",
  }),
};

/** What vendors ask for comes on top of what the app needs: their lists lengthen ours. */
function withVendors(ours: PlistObject, theirs: PlistObject): PlistObject {
  const all = { ...ours };
  for (const [key, value] of Object.entries(theirs)) {
    const own = ours[key];
    const areLists = Array.isArray(own) && Array.isArray(value);
    all[key] = areLists ? [...new Set([...own, ...value])] : value;
  }
  return all;
}

/** Xcode puts only files into the app that it lists. This one goes wherever `config.xml` does. */
function addPrivacyManifest(list: string) {
  const text = readFileSync(list, "utf8").replace(
    /.*config\.xml.*\n/g,
    (line) =>
      line +
      line
        .replaceAll("2FAD976", "2FAD977")
        .replaceAll("config.xml", "PrivacyInfo.xcprivacy"),
  );
  writeFileSync(list, text);
}

export function dressIos(project: string) {
  const app = join(project, "App/App");
  rmSync(join(app, "Assets.xcassets"), { recursive: true });
  cpSync("phone/ios", app, { recursive: true });
  // The picture is small.
  edit(join(app, "Base.lproj/LaunchScreen.storyboard"), {
    'contentMode="scaleAspectFill"': 'contentMode="center"',
  });

  const file = join(app, "Info.plist");
  const template = plist.parse(readFileSync(file, "utf8"));
  const ours = { ...(template as PlistObject), ...info };
  writeFileSync(file, plist.build(withVendors(ours, phone.info)));

  const signing = ["CODE_SIGN_STYLE = Automatic;"];
  if (phone.appleTeam) signing.push(`DEVELOPMENT_TEAM = ${phone.appleTeam};`);
  const links = phone.webAppUrl && {
    "com.apple.developer.associated-domains": [
      `applinks:${new URL(phone.webAppUrl).hostname}`,
    ],
  };
  const rights = withVendors(links || {}, phone.entitlements);
  if (Object.keys(rights).length > 0) {
    writeFileSync(join(app, "App.entitlements"), plist.build(rights));
    signing.push("CODE_SIGN_ENTITLEMENTS = App/App.entitlements;");
  }
  const list = join(project, "App/App.xcodeproj/project.pbxproj");
  addPrivacyManifest(list);
  edit(list, {
    "CODE_SIGN_STYLE = Automatic;": signing.join("\n\t\t\t\t"),
    "IPHONEOS_DEPLOYMENT_TARGET = 15.0;": `IPHONEOS_DEPLOYMENT_TARGET = ${phone.oldest.ios};`,
    "CURRENT_PROJECT_VERSION = 1;": `CURRENT_PROJECT_VERSION = ${phone.build};`,
    "MARKETING_VERSION = 1.0;": `MARKETING_VERSION = ${phone.version};`,
  });
  // For its packages too, as ours needs iOS 16.
  edit(join(project, "App/CapApp-SPM/Package.swift"), {
    ".iOS(.v15)": ".iOS(.v16)",
  });
}
