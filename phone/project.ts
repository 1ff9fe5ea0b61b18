/** Makes the projects from which phones' build tools make the app: Capacitor's template in this app's dress. */
import { spawnSync } from "node:child_process";
import { mkdirSync, rmSync, symlinkSync } from "node:fs";
import { dirname, join } from "node:path";
import { settings } from "../src/settings";
import { dressAndroid } from "./dress_android";
import { dressIos } from "./dress_ios";
import { phone } from "./settings";

function run(command: "node" | "npm", args: string[], env: NodeJS.ProcessEnv) {
  const { status, error, stdout, stderr } = spawnSync(command, args, {
    encoding: "utf8",
    env: { ...process.env, ...env },
    shell: process.platform === "win32",
  });
  if (status !== 0) throw error ?? new Error(stdout + stderr);
}

/** The build does without these. */
const optional = ["storageUploadUrl", "mapTileUrl", "webAppUrl"];

/**
 * On a phone no server has sent the pages, so their addresses need one. A school that is tried out on the local
 * network has everything in one place; of any other this can't be known.
 */
export function checkSettings() {
  const { serverBaseUrl, pictureBaseUrl } = settings;
  const missing: string[] = [];
  for (const [name, value] of Object.entries({ ...settings, ...phone })) {
    if (typeof value !== "string" || !name.endsWith("Url")) continue;
    if (/^https?:\/\/[^/]/i.test(value)) continue;
    if (value === "" && optional.includes(name)) continue;
    if (value.startsWith(`${pictureBaseUrl}/`)) continue;

    const variable = `VITE_${name.replace(/[A-Z]/g, "_$&").toUpperCase()}`;
    if (phone.hasPlainServer && !process.env[variable]) {
      process.env[variable] = new URL(serverBaseUrl).origin + value;
    } else missing.push(variable);
  }
  if (missing.length > 0) {
    throw new Error(
      `On phones, these need a whole address (https://…): ${missing.join(", ")}`,
    );
  }
  if (!/^\d+(\.\d\d?){0,2}$/.test(phone.version)) {
    throw new Error("VITE_APP_VERSION must be a version like 2.3.1");
  }
}

export function buildPages() {
  const vite = "node_modules/vite/bin/vite.js";
  run("node", [vite, "build", "--logLevel", "warn"], {
    // Whoever runs this file by Vite has it set for development.
    NODE_ENV: "production",
    QUORVEL_PHONE: "1",
    QUORVEL_DIST: phone.webDir,
  });
}

/** Gives the folder of the project. */
export function makeProject(system: "android" | "ios"): string {
  const project = join(phone.folder, system);
  rmSync(project, { recursive: true, force: true });
  // Capacitor finds plugins where npm puts packages.
  for (const { name, folder } of phone.packages) {
    const link = join("node_modules", name);
    mkdirSync(dirname(link), { recursive: true });
    rmSync(link, { force: true });
    symlinkSync(folder, link, "junction");
  }

  const add = ["node_modules/@capacitor/cli/bin/capacitor", "add", system];
  const env = { CAP_TELEMETRY_DISABLED: "1" };
  // It needs a newer Node than the rest of the project.
  if (parseInt(process.versions.node) >= 22) run("node", add, env);
  else {
    const newer = ["exec", "--yes", "--package=node@24", "--", "node"];
    run("npm", [...newer, ...add], env);
  }

  if (system === "ios") dressIos(project);
  else dressAndroid(project);
  return project;
}
