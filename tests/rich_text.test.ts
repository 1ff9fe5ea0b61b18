/** Sanitising depends on how a real browser reads HTML, so a real browser tests it. */
import { chromium, type Browser, type Page } from "playwright-core";
import { build } from "vite";
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import { findBrowser } from "./browser";

/**
 * One browser and one page serve all tests, since the bundle needs to be loaded only once. Each
 * test replaces the body before it looks at anything.
 */
let browser: Browser;
let page: Page;

beforeAll(async () => {
  // Builds the module in memory, without the project's configuration. As an iife it puts its
  // exports on the global richText, where the page can call them.
  const built = await build({
    configFile: false,
    logLevel: "error",
    build: {
      write: false,
      lib: {
        entry: "src/common/utils/rich_text.ts",
        formats: ["iife"],
        name: "richText",
      },
    },
  });
  // Vite's build returns an array for a library; another form of result is treated as empty and
  // ends in the error below.
  const [bundle] = Array.isArray(built) ? built : [];
  const [file] = bundle?.output ?? [];
  if (!file) throw new Error("nothing was built");
  // Chromium often can't start its sandbox in a container, and shared memory there may be too
  // small for it.
  browser = await chromium.launch({
    executablePath: findBrowser(),
    args: ["--no-sandbox", "--disable-dev-shm-usage"],
  });
  page = await browser.newPage();
  await page.addScriptTag({ content: file.code });
});
// If the build fails, the browser was never launched and there is nothing to close.
afterAll(() => browser?.close());

/** What the app would show, and whether anything in it has run. */
async function show(html: string): Promise<string> {
  await page.evaluate((text) => {
    const { richText } = globalThis as unknown as {
      richText: { cleanRichText: (html: string) => string };
    };
    document.body.innerHTML = richText.cleanRichText(text);
  }, html);
  // Reading the body back gives what the browser has made of the cleaned text, which may differ
  // from the text itself.
  return page.evaluate(() => document.body.innerHTML);
}

describe("server HTML", () => {
  it.each([
    ["a script", "<p>a</p><script>alert(1)</script>"],
    [
      "a handler",
      '<p onclick="alert(1)">a</p><img src="x" onerror="alert(1)">',
    ],
    [
      "a handler behind a fitted image",
      '<img src="x" style="a" onerror=alert(1)/>a',
    ],
    ["a script in a link", '<a href="javascript:alert(1)">a</a>'],
    ["a disguised script", '<a href=" java\tscript:alert(1)">a</a>'],
    ["another app's address", '<a href="tel:110">a</a>'],
    ["a frame", '<iframe src="https://example.com"></iframe>a'],
    ["a form", '<form action="https://example.com"><input name="a"></form>a'],
    ["a style sheet", "a<style>* { display: none }</style>"],
    ["the app's own classes", '<p class="van-overlay" id="app">a</p>'],
  ])("never contains %s", async (_name, html) => {
    const shown = await show(html);
    expect(shown).not.toMatch(
      /script|alert|onclick|onerror|tel:|iframe|form|input|<style|van-|id=/i,
    );
    // The harmless letter must survive, or a cleaner that returned nothing would pass.
    expect(shown).toContain("a");
  });

  it("keeps what an editor writes, and sends links out of the app", async () => {
    await show(
      '<h3>标题</h3><table><tr><td>1</td></tr></table><a href="https://a.cn/x?b=1&c=2">去</a>',
    );
    expect(await page.locator("td").textContent()).toBe("1");
    const link = page.locator("a");
    expect(await link.getAttribute("href")).toBe("https://a.cn/x?b=1&c=2");
    expect(await link.getAttribute("target")).toBe("_blank");
  });

  it("translates design units in styles, but not in words", async () => {
    // The -10.5rpx in the style becomes a product with --u, sign and fraction included, while the
    // 20rpx in the text stays as it is.
    expect(await show('<p style="margin-left:-10.5rpx">20rpx</p>')).toBe(
      '<p style="margin-left:calc(-10.5 * var(--u))">20rpx</p>',
    );
  });

  it("lets an image shrink without squeezing it, also when it was fitted before", async () => {
    // The attributes 300 and 150 count as 600 and 300 design units, so both inputs end in the same
    // style. The fixed height gives way to a ratio: an image narrowed to 150 wide becomes 75 high.
    const given = '<img src="/a.png" width="300" height="150">';
    const fitted =
      '<img src="/a.png" style="width: 600rpx; max-width: 100% !important; height: 300rpx;"/>';
    for (const html of [given, fitted]) {
      await show(html);
      expect(await page.locator("img").getAttribute("style")).toBe(
        "width: calc(600 * var(--u)); max-width: 100% !important; aspect-ratio: 600 / 300;",
      );
    }
  });

  // A case with one entry must come out word for word; a second entry gives the words to expect
  // where real markup is removed. So "a<b" stays whole, but "a<b>c</b>" reads "ac", because there
  // the b is a tag.
  it.each([
    ["1 < 2 & 3"],
    ["for(i=0;i<n;i++)"],
    ["0<x<1"],
    ["a<b"],
    ["x<p && p>0"],
    ["x<a or x>b"],
    ["当a<b 时，c=1"],
    ["x<a/b"],
    ["List<String>"],
    ["<p>1<2</p>", "1<2"],
    ["a<b>c</b>", "ac"],
    ["1&lt;2<BR/>3<br>", "1<23"],
    [
      `<span 宋体;a:="" 宋体"="">a</span><b "="" class="x">b</b><a href="/x"">c</a><i ">d</i>`,
      "abcd",
    ],
    ["a<!-- 1<2 --><o:p></o:p><svg><path d='M0 0'/></svg>b</p>", "ab"],
  ])("shows the words of %s", async (html, words = html) => {
    await show(html);
    expect(await page.locator("body").textContent()).toBe(words);
  });

  it("breaks a long address in a table, but no numbers below each other", async () => {
    const address = "https://www.example.com/baoming";
    await show(
      `<table><tr><td>${address}</td><td>13800138000<br>13900139000</td></tr></table>`,
    );
    const broken = page.locator("td[style*=anywhere]");
    // Exactly one cell may have the style: the one with the address. The telephone numbers beside
    // it must not be torn apart.
    expect(await broken.allTextContents()).toEqual([address]);
  });

  it("shows a formula's picture whatever its words are", async () => {
    // The first < is a smaller-than sign and the second opens a tag. The > inside the quoted alt
    // must not end that tag, or the rest of it would show up as words.
    await show('1<2 <img alt="a>b<c" src="/a.png" width="30">');
    const image = page.locator("img");
    expect(await image.getAttribute("alt")).toBe("a>b<c");
    expect(await image.getAttribute("src")).toBe("/a.png");
    expect(await page.locator("body").textContent()).toBe("1<2 ");
  });
});
