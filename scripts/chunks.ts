import type { Plugin } from "vite";
import { routes } from "../src/pages.ts";
import { forPhones } from "./phone-files.ts";

interface ModuleGraph {
  getModuleInfo: (
    id: string,
  ) => { importers: string[]; code: string | null } | null;
}

const isRoute = new Set(routes.map(({ path }) => path));

const folderOf = (path: string) => path.split("/").slice(1, 3).join("-");
const tabs = routes.filter(({ tabIndex }) => tabIndex !== undefined);
const tabFolders = new Set(tabs.map(({ path }) => folderOf(path)));
const isTab = new Set(tabs.map(({ path }) => path));

/** Pages share a file with their folder, but nobody waits for a tab because of what lies beside it. */
const userOf = (path: string) =>
  tabFolders.has(folderOf(path)) && !isTab.has(path)
    ? path.split("/").slice(1).join("-")
    : folderOf(path);

const launchFolder = "mainPackage-index";
/** Runs on phones before the app, so nothing of the app may lie beside it. */
const phoneStart = "phone-start";

/** The way most students take. What its pages share with others loads with the first of them that needs it. */
const road = [
  { name: "start", folder: launchFolder },
  { name: "login", folder: "userPackage-LoginPage" },
  { name: "home", folder: "mainPackage-NewHomePage" },
  { name: "study", folder: "listPackage-StudyCenterPage" },
];

/** The sanitiser is as large as all else that a simple page needs. */
const richText = /dompurify|[\\/]rich_text|[\\/]RichText\.vue/;

/** They bring tabs of their own, and outweigh the order pages beside the few forms that have them. */
const wheels = /[\\/]vant[\\/]es[\\/]picker[\\/]/;

/** A few pages of words have them, and so has the preview of pictures, which opens everywhere. */
const popups = /[\\/]vant[\\/]es[\\/](popup|overlay)[\\/]/;

/** The folders of pages, as `<package>-<folder>`, that can't do without a module. */
function findUsers(id: string, graph: ModuleGraph): Set<string> {
  const users = new Set<string>();
  const seen = new Set([id]);
  for (const each of seen) {
    const path = each.replaceAll("\\", "/");
    const route = /\/src\/(pages\/.+)\.vue$/.exec(path)?.[1];
    if (route && isRoute.has(route)) {
      users.add(userOf(route));
    } else if (forPhones && /main\.phone\.ts$|\/index\.html$/.test(path)) {
      users.add(phoneStart);
    } else if (/\/src\/main\.ts$|\/index\.html$|rolldown\/runtime/.test(path)) {
      users.add(launchFolder);
    }
    const importers = graph.getModuleInfo(each)?.importers ?? [];
    for (const importer of importers) seen.add(importer);
  }
  return users;
}

/**
 * The file that a module goes to, and its turn: a file takes along what its modules import, so those that most pages
 * need are filled first.
 */
function findChunk(
  id: string,
  graph: ModuleGraph,
): [name: string, turn: number] {
  const users = [...findUsers(id, graph)];
  if (users.includes(phoneStart)) return [phoneStart, -1];
  const step = road.findIndex(({ folder }) => users.includes(folder));
  if (step === 0) return ["start", 0];
  if (popups.test(id)) return ["popups", 5];
  if (users.length < 2) return [users[0] ?? "", 7];
  if (richText.test(id)) return ["rich-text", 2];
  if (step > 0) return [road[step]?.name ?? "", step === 1 ? 1 : 3];
  const packages = new Set(users.map((user) => user.split("-")[0] ?? ""));
  // Whoever practises waits for nothing that only buying needs.
  if (packages.size > 1) {
    return packages.has("examPackage") ? ["common", 4] : ["shop", 5];
  }
  return wheels.test(id) ? ["wheels", 5] : [[...packages].join(), 6];
}

const found = new Map<string, [name: string, turn: number]>();

export const chunkGroups = [-1, 0, 1, 2, 3, 4, 5, 6, 7].map((turn) => ({
  name(id: string, graph: ModuleGraph) {
    const chunk = found.get(id) ?? findChunk(id, graph);
    found.set(id, chunk);
    return chunk[1] === turn && chunk[0] ? chunk[0] : null;
  },
  priority: 10 - turn,
}));

/** Only what the page table names is loaded as a page; what lies beside it is a part of its page. */
export function pageModules(): Plugin {
  const files = routes.map(({ path }) => `"./${path}.vue"`).join();
  return {
    name: "page-modules",
    enforce: "pre",
    transform: {
      filter: { id: /[\\/]src[\\/]main\.ts$/ },
      handler: (code) => code.replace('"./pages/**/*.vue"', `[${files}]`),
    },
  };
}
