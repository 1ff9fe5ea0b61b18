import { readdirSync } from "node:fs";
import { basename } from "node:path";

/** Templates find shared widgets by name alone, so one of two with the same name would never be seen. */
export function refuseDoubleWidgets(folders: string[]): void {
  const files = folders
    .flatMap((folder) =>
      readdirSync(folder, { recursive: true, encoding: "utf8" }),
    )
    .map((file) => basename(file))
    .filter((file) => file.endsWith(".vue"));
  const seen = new Set<string>();
  for (const file of files) {
    // `M-Popup` and `MPopup` are one name to a template.
    const name = file.replaceAll("-", "").toLowerCase();
    if (seen.has(name)) throw new Error(`Two widgets are called ${file}`);
    seen.add(name);
  }
}

/**
 * Finds Vant's widgets, each in a file of its own. Through the package's list of them all, every page with one widget
 * would seem to need the others too, and the first pages would load them.
 */
export function vantWidget(name: string) {
  const widget = /^Van([A-Z].*)/.exec(name)?.[1];
  if (!widget) return undefined;
  const folder = widget.replace(/\B[A-Z]/g, "-$&").toLowerCase();
  return {
    name: widget,
    from: `vant/es/${folder}`,
    sideEffects: `vant/es/${folder}/style/index`,
  };
}
