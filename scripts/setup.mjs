/** Gets what the tools run on: a Node that is new enough, and the dependencies. */
import { execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { readFileSync } from "node:fs";
import { delimiter, dirname, join } from "node:path";

const onWindows = process.platform === "win32";
const npm = onWindows ? "npm.cmd" : "npm";

function readPackages(lockFile) {
  try {
    return JSON.parse(readFileSync(lockFile, "utf8")).packages;
  } catch {
    return {};
  }
}

/** Native code comes in a package for each kind of machine. An older Node may have left out this one's. */
function isForOthers({ optional, os, cpu, libc }) {
  if (!optional) return false;
  if (!os?.includes(process.platform) || !cpu?.includes(process.arch)) {
    return true;
  }
  const { glibcVersionRuntime } = process.report.getReport().header;
  return !!libc && !libc.includes(glibcVersionRuntime ? "glibc" : "musl");
}

function isInstalled() {
  const installed = readPackages("node_modules/.package-lock.json");
  return Object.entries(readPackages("package-lock.json")).every(
    ([path, entry]) =>
      path === "" ||
      installed[path]?.version === entry.version ||
      isForOthers(entry),
  );
}

function isNodeNewEnough() {
  const [major, minor] = process.versions.node.split(".").map(Number);
  if (major === 20) return minor >= 19;
  return major > 22 || (major === 22 && minor >= 12);
}

/** Begins the same command anew on a newer Node, and ends as that does. */
async function useNewerNode() {
  const { node } = process.versions;
  console.log(`Node ${node} is too old for the tools: getting a newer one…`);
  let newer;
  try {
    // An npm that is run by the older Node would leave out again what that may not use.
    const packages = ["--package=node@24", "--package=npm@11"];
    // The package fetches its program by a script.
    const settings = ["--yes", "--prefer-offline", "--ignore-scripts=false"];
    const print = ["--", "node", "-p", "process.execPath"];
    newer = execFileSync(npm, ["exec", ...settings, ...packages, ...print], {
      encoding: "utf8",
      stdio: "pipe",
      shell: onWindows,
    }).trim();
    // Where that was cut short, the older one answers, and would begin itself anew without end.
    if (newer === process.execPath) throw new Error("no newer Node");
  } catch {
    console.error("None was found. Please install Node 24.");
    process.exit(1);
  }
  // The tools start others, which look for both here.
  const folders = [dirname(newer), join(newer, "../../../.bin")];
  process.env.PATH = [...folders, process.env.PATH].join(delimiter);
  const command = spawn(newer, process.argv.slice(1), { stdio: "inherit" });
  for (const signal of ["SIGINT", "SIGTERM"]) {
    process.on(signal, () => command.kill(signal));
  }
  const [code, signal] = await once(command, "exit");
  if (!signal) process.exit(code);
  process.removeAllListeners(signal);
  process.kill(process.pid, signal);
}

export async function ensureDependencies() {
  if (!isNodeNewEnough()) await useNewerNode();
  if (isInstalled()) return;
  console.log("Installing dependencies…");
  // Warnings would say that Node is too old for the phones' tools, which get a newer one by themselves.
  execFileSync(npm, ["ci", "--no-audit", "--no-fund", "--loglevel=error"], {
    stdio: "inherit",
    shell: onWindows,
  });
}
