import createPurifier from "dompurify";
import { fitRichTextImages } from "./rich_text_images";

/** Words of the merchant and of other users: markup yes, but nothing that runs or reaches beyond its box. */
const purifier = createPurifier(window);
const rules = {
  USE_PROFILES: { html: true },
  // A form could ask for passwords, a style sheet would restyle the whole app.
  FORBID_TAGS: ["style", "form", "input", "button", "select", "textarea"],
  // The app's own class names and ids are not for sale.
  FORBID_ATTR: ["class", "id", "name", "autoplay", "srcset", "background"],
  ALLOWED_URI_REGEXP: /^(?:https?:|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
};

/** Sizes in design units mean nothing to a browser. An image keeps its shape when it is shrunk. */
function webStyle(style: string): string {
  return style
    .replace(
      /(width: (\d+)rpx; max-width: 100% !important;) height: (\d+)rpx/,
      "$1 aspect-ratio: $2 / $3",
    )
    .replace(/(white-space:\s*pre)(?![\w-])/gi, "$1-wrap")
    .replace(/(-?(?:\d+\.)?\d+)rpx\b/gi, "calc($1 * var(--u))");
}

purifier.addHook("uponSanitizeAttribute", (_element, attribute) => {
  if (attribute.attrName === "style") {
    attribute.attrValue = webStyle(attribute.attrValue);
  }
});

purifier.addHook("afterSanitizeAttributes", (element) => {
  if (element.tagName === "A") {
    element.setAttribute("target", "_blank");
    element.setAttribute("rel", "noopener noreferrer");
  } else if (element.tagName === "IMG") {
    element.setAttribute("loading", "lazy");
    if (!element.hasAttribute("alt")) element.setAttribute("alt", "");
    // Pasted from a WeChat article, which refuses its pictures to every page that tells its own address.
    if (element.matches("[src*='.qpic.cn/']")) {
      element.setAttribute("referrerpolicy", "no-referrer");
    }
  }
});

/**
 * In a table figures stay whole. Beside them a longer text would stand on end, and a long address or word would leave
 * no room to its neighbours.
 */
purifier.addHook("uponSanitizeElement", (node) => {
  const { nodeName, parentElement } = node;
  const cell = parentElement?.closest<HTMLElement>("td, th");
  if (nodeName !== "#text" || !parentElement || !cell) return;
  // Its own words alone: numbers below each other are no long one.
  const text = node.textContent?.trim() ?? "";
  if (text.length > 16) cell.style.minWidth = "6em";
  if (/[\w./:?&=%#~+-]{20}/.test(text))
    parentElement.style.overflowWrap = "anywhere";
});

/** A "<" that begins no tag. In one, words alone or a first value follow the name, unlike in "x<a && b>c". */
const sign =
  /<(?![!?]|\/?[a-z][\w:-]*(?:\s+(?!(?:and|or)\b)[\w:-]+)*(?:[\s/]*>|\s[^<>]*["'][^<>]*>|\s+[^\s<>=]+\s*=(?:\s*["']|[^<]*>)))/gi;
const picture = /<img\b(?:=\s*(?:"[^"]*"|'[^']*')|=(?!\s*["'])|[^>=])*(?=>)/gi;

/** A browser drops what follows "i<n", and a ">" in the words of a formula's picture would end its tag too early. */
function escapeSigns(html: string): string {
  const lowerCase = html.toLowerCase();
  return html
    .replace(sign, "&lt;")
    .replace(picture, (tag) => tag.replaceAll(">", "&gt;"))
    .replace(/<([a-z]\w*)>/gi, (tag, name: string) =>
      document.createElement(name) instanceof HTMLUnknownElement &&
      !lowerCase.includes(`</${name.toLowerCase()}>`)
        ? `&lt;${name}>`
        : tag,
    );
}

/** Long lists show the same texts again and again; the oldest are forgotten. */
const cacheSize = 500;
const cache = new Map<string, string>();

/** Server HTML made fit for the screen: sanitised, images fitted, design units translated. */
export function cleanRichText(html: string): string {
  const known = cache.get(html);
  if (known !== undefined) return known;
  // Most options and short answers are plain words.
  const clean = /[<&]/.test(html)
    ? purifier.sanitize(fitRichTextImages(escapeSigns(html)), rules)
    : html;
  cache.set(html, clean);
  const [oldest] = cache.keys();
  if (cache.size > cacheSize && oldest !== undefined) cache.delete(oldest);
  return clean;
}
