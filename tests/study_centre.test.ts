import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();
const studyTab = "/pages/mainPackage/StudyCenterPage/StudyCenterPage";

test("the student switches banks, and never sees one bank's chapters under another", async () => {
  const page = await journey.open(studyTab, { signedIn: true });
  await page.getByText("素质教育观").waitFor();
  // The reply for the next bank is slow; the student is back before it comes.
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route("**/question/index", async (route) => {
    if (Number(route.request().postDataJSON().id) === 502) await held;
    await route.continue();
  });
  await page.getByRole("tab", { name: "初级会计实务" }).click();
  await page.getByRole("status", { name: "加载中" }).first().waitFor();
  await page.getByRole("tab", { name: "教师资格证" }).click();
  release();
  const current = page.getByRole("region", { name: "教师资格证" });
  await current.getByText("素质教育观").waitFor();
  await expect
    .poll(() =>
      journey
        .received("/question/joinQuestionLastID")
        .map(({ body }) => body.id),
    )
    .toEqual([502, 501]);
  await page.waitForTimeout(500);
  expect(await current.getByText("会计要素").count()).toBe(0);
});

test("a chapter that was practised shows its new figures on return", async () => {
  const page = await journey.open(studyTab, { signedIn: true });
  await page.getByRole("button", { name: "展开素质教育观" }).click();
  const section = page
    .getByRole("listitem")
    .filter({ has: page.getByRole("button", { name: "练习典型例题" }) })
    .last();
  await section.getByText("练题量：0/").waitFor();
  await section.getByRole("button", { name: "练习典型例题" }).click();
  await page.waitForURL(/chapterPracticePage/);
  await page.getByRole("radio", { name: /^A/ }).first().click();
  await expect
    .poll(() => journey.received("/question/answer").length)
    .toBeGreaterThan(0);
  await page.goBack();
  await section.getByText("练题量：1/").waitFor();
});
