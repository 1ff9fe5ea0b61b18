import { SystemBars, SystemBarsStyle, SystemBarType } from "@capacitor/core";

/** What dims the page changes nothing about the header below it. */
const masks = ".layer, .mask";

function isLight(color: string): boolean {
  const [red = 0, green = 0, blue = 0] = color.match(/\d+/g)?.map(Number) ?? [];
  return red + green + blue > 384;
}

/** The clock stands on the page's header. Where it stands above the page, on white, there is no safe area. */
function styleNow(): SystemBarsStyle {
  const edge = getComputedStyle(document.body).getPropertyValue("--safe-top");
  const header = document
    .elementsFromPoint(innerWidth / 2, parseFloat(edge) + 1)
    .find((element) => !element.matches(masks));
  return parseFloat(edge) && header && isLight(getComputedStyle(header).color)
    ? SystemBarsStyle.Dark
    : SystemBarsStyle.Light;
}

/** The letters of the phone's status bar are light where those of the header below them are. */
export function followHeaders(): void {
  let shown = SystemBarsStyle.Light;
  let timer = 0;
  const look = () => {
    timer = 0;
    const style = styleNow();
    if (style === shown) return;
    shown = style;
    void SystemBars.setStyle({ style, bar: SystemBarType.StatusBar });
  };
  new MutationObserver(() => (timer ||= window.setTimeout(look, 100))).observe(
    document.body,
    { subtree: true, childList: true, attributeFilter: ["class", "style"] },
  );
}
