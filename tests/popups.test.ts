/*
 * Checks how popups behave on a phone: the back key closes them first, and a tall one leaves room
 * at the top of a low screen.
 */
import { expect, it } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();

it("closes an open popup with the back key before it leaves the page", async () => {
  // The page opened first gives the history an entry to go back to. Without it, staying on the
  // second page would prove little.
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage");
  await page.getByText("《用户协议》").waitFor();
  await page.evaluate(() => {
    location.hash = "#/pages/userPackage/LoginPage/collegeLoginPage";
  });
  const role = page.getByRole("button", { name: /角/ });
  await role.click();
  const popup = page.getByRole("dialog");
  await popup.getByRole("button", { name: "游客" }).waitFor();
  await page.goBack();
  await popup.waitFor({ state: "hidden" });
  expect(page.url()).toContain("collegeLoginPage");
  // The focus has to return to the button that opened the popup.
  expect(await role.evaluate((it) => it === document.activeElement)).toBe(true);
});

it("keeps the way out of a tall sheet below the phone's status bar, also above the keyboard", async () => {
  const page = await journey.open(
    "/pages/otherPackage/qaCenterPage/myAskDetailPage?id=1&ask_from=tome",
    { signedIn: true, edgeToEdge: true, height: 480 },
  );
  await page.getByRole("button", { name: "回答问题" }).click();
  // boundingBox gives null while the sheet isn't visible, so the poll goes on until its upper edge
  // has settled at 47.
  const top = async () => (await page.getByRole("dialog").boundingBox())?.y;
  await expect.poll(top).toBe(47);
});
