/*
 * Checks how pages behave when the school answers late or refuses. Three exercise pages are left
 * while their request is held back, and the late answer must neither lead the student on nor raise
 * an alert. The login page must offer another try when the navigation list is refused, and succeed
 * once the refusal is lifted. Both tests steer the answers through the server's interfere map,
 * keyed by path.
 */
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const exam = "/pages/examPackage";

/** Holds back the replies of a path until the returned function is called. */
function hold(path: string): () => void {
  // A promise runs its callback at once, so the resolver has replaced this placeholder before hold
  // returns. Once released, later requests to the path pass without waiting.
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  journey.app.server.interfere.set(path, async (_body, answer) => {
    await held;
    return answer();
  });
  return release;
}

test.each([
  ["guessWrongPage/guessWrongPage", "/question/fallibility", "开始练习"],
  [
    "priacticeDayListPage/priacticeDayListPage",
    "/question/dayPractice",
    "开始练习",
  ],
  ["moniexamListPage/moniexamDetailPage", "/question/lastPractice", "开始模考"],
])("%s starts nothing after it was left", async (route, path, start) => {
  const id = route.startsWith("moni") ? 3024 : 501;
  const page = await journey.open(`${exam}/${route}?id=${id}`, {
    signedIn: true,
  });
  const release = hold(path);
  await page.getByRole("button", { name: start, exact: true }).click();
  await expect.poll(() => journey.received(path).length).toBe(1);
  const visited = "/pages/userPackage/LoginPage/LoginPage";
  await page.evaluate((to) => (location.hash = to), visited);
  await page.getByText("申请登录权限，请确认是本人操作").waitFor();
  await page.goBack();
  await page.getByRole("button", { name: start, exact: true }).waitFor();
  // Listening has to begin before the release, or the reply could slip by unheard.
  const answered = page.waitForResponse((reply) => reply.url().endsWith(path));
  release();
  await answered;
  // Gives the page time to act on the reply, since the checks that follow look for something that
  // must not happen.
  await page.waitForTimeout(500);
  expect(page.url()).toContain(route);
  expect(await page.getByRole("alertdialog").count()).toBe(0);
});

test("after a login without a tab bar's list the student can try again", async () => {
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage");
  await page.getByText("欢迎来到启明网校").waitFor();
  const { interfere } = journey.app.server;
  interfere.set("/index/navList", () => {
    throw new Refusal("导航暂时无法加载");
  });
  // As after a logout on a phone that never had the list.
  await page.evaluate(() => localStorage.removeItem("quorvel.nav_data"));
  await page.reload();
  await page.getByRole("button", { name: "账号密码登录" }).click();
  await page.getByLabel("手机号：").fill("13800138000");
  await page.getByLabel("密码：").fill("quorvel123");
  await page.getByLabel("已阅读并同意").check();
  await page.getByRole("button", { name: "立即登录" }).click();
  await page.getByText("导航暂时无法加载").waitFor();
  interfere.clear();
  await page.getByRole("button", { name: "重试" }).click();
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
});
