/*
 * Drives the student app's profile, settings, login and feedback pages in a browser and checks
 * both what the page shows and what reached the sample server. The tests share one journey: it
 * opens pages, calls the server directly, and records the requests that came in. Entries in the
 * server's interfere map replace the answer of a path until they are deleted, so a test can make a
 * request fail first and succeed later. The order of steps matters: server state is arranged
 * before the page reads it, and a visible text is awaited before counting, because a count does
 * not wait.
 */
import { expect, test } from "vitest";
import { closeAccount } from "../sample-server/families/profile";
import { Refusal } from "../sample-server/school";
import { useJourney, logIn } from "./app";

const journey = useJourney();
const folder = "/pages/userPackage/";
const profilePage = `${folder}MyUserInfo/MyUserInfo`;
const settingsPage = `${folder}SettingPage/SettingPage`;

/** The layer answers it by offering a membership: that is no success. */
function offerMembership() {
  // Thrown, not returned, so the request ends as a refusal and the page must not report success.
  // Tests install this for one path and delete it again to let the real answer through.
  throw new Refusal("请先开通会员", 115);
}

test("a student who has changed the password signs in with the new one, and comes home", async () => {
  const page = await journey.open(settingsPage, { signedIn: true });
  // Without exact, a name also matches buttons that merely contain it, and a click fails as soon
  // as two buttons match.
  const click = (name: string) =>
    page.getByRole("button", { name, exact: true }).click();
  await click("账户与安全");
  await click("修改密码");
  // A double click must still send one SMS; the count of sendCode requests further down proves it.
  await page.getByRole("button", { name: "获取验证码" }).dblclick();
  await page.getByText("秒后重试").waitFor();
  // A wrong code comes first. The right one is then accepted without asking for a new SMS, so a
  // failed attempt must not use up the code.
  await page.getByRole("textbox", { name: "验证码" }).fill("000000");
  await click("确认提交");
  await page.getByText("验证码错误").waitFor();
  await click("确定");
  await page.getByRole("textbox", { name: "验证码" }).fill("123456");
  await click("确认提交");

  await page.getByLabel("新密码").fill("better-pass-1");
  await page.getByLabel("确认密码").fill("better-pass-2");
  await click("确认修改");
  await page.getByText("两次输入的密码不一致").waitFor();
  // Differing passwords are caught on the page itself: no reset request may have left it.
  expect(journey.received("/user/resetPwd")).toHaveLength(0);
  await click("确定");
  await page.getByLabel("确认密码").fill("better-pass-1");
  await click("确认修改");
  await page.waitForURL(/H5LoginPage\?store_id=61/);
  // One request covers the double click as well as both attempts at the code.
  expect(journey.received("/user/sendCode")).toHaveLength(1);

  const signIn = (password: string) =>
    journey.call("/login/appLogin", {
      mobile: "13800138000",
      password,
      login_type: "PWD",
    });
  // The old password now yields null and the new one a token, so the change holds on the server
  // and is not just announced on the page.
  expect(await signIn("quorvel123")).toBeNull();
  const { token } = (await signIn("better-pass-1")) as { token: string };
  expect(token).toBeTruthy();

  // Not back to the page of the new password.
  await page.getByRole("textbox", { name: "手机号" }).fill("13800138000");
  await page.getByRole("textbox", { name: "验证码" }).fill("123456");
  await page.getByRole("checkbox").check();
  // Enter in the code field submits the form, so no button is needed here. The checkbox is ticked
  // before that.
  await page.getByRole("textbox", { name: "验证码" }).press("Enter");
  await page.waitForURL(/NewHomePage/);
  await page
    .getByRole("button", { name: "确认修改" })
    .waitFor({ state: "detached" });
});

test("an account is deleted only when the school says so", async () => {
  const page = await journey.open(`${folder}SettingPage/AccountPage`, {
    signedIn: true,
  });
  // Opens the confirmation and answers it. Exact keeps the short answers from matching longer
  // button names.
  const ask = async (answer: string) => {
    await page.getByRole("button", { name: "账号注销" }).click();
    await page.getByRole("button", { name: answer, exact: true }).click();
  };
  await ask("取消");
  expect(journey.received("/login/logoff")).toHaveLength(0);
  const { interfere } = journey.app.server;
  // The page must survive a refused deletion: the offer of a membership appears, it is dismissed,
  // and the account still counts as existing.
  interfere.set("/login/logoff", offerMembership);
  await ask("确定");
  await page.getByText("会员").first().waitFor();
  await page.getByRole("button", { name: "取消" }).click();
  // count() looks once and does not wait, so it comes after the offer has been shown and
  // dismissed. Earlier, it would pass before any answer had arrived.
  expect(await page.getByText("已注销").count()).toBe(0);
  interfere.delete("/login/logoff");
  await ask("确定");
  await page.getByText("已注销").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.waitForURL(/H5LoginPage/);
  // The session has to be gone on the server too; reaching the login page alone would not show
  // that.
  expect(journey.app.server.school.sessions.size).toBe(0);
});

test("a deleted account's work leaves the phone, and another student's stays", async () => {
  // Builds the stored work of the given students, with one entry per student in each store. The
  // keys join the student to the rest in different ways: for 1001 they are "1001/1201", "1001-1"
  // and "1001 voucher 1".
  const work = (...students: number[]) => {
    const each = (record: (student: number) => [string, unknown]) =>
      Object.fromEntries(students.map(record));
    return {
      assess_attempts: each((student) => [`${student}/1201`, { student }]),
      answer_drafts: each((student) => [`${student}-1`, { text: "草稿" }]),
      answer_sounds: each((student) => [`${student}-1`, "data:audio/mp3,"]),
      unanswered_orders: each((student) => [`${student} voucher 1`, {}]),
    };
  };
  // Here the key does not name the student; the owner stands inside the record. Clearing by key
  // alone would miss such entries or take the wrong ones.
  const othersAnswers = { 7: { 1: { input: ["A"], student: 10010 } } };
  // 1001 is the student who gets deleted and 10010 the one who stays. The first number is a prefix
  // of the second, so a clean-up that compares just the beginning of a key would wipe the other
  // student's work as well.
  const before = {
    ...work(1001, 10010),
    unsent_answers: othersAnswers,
    interrupted_page: { url: profilePage, student: 1001, stored: {} },
  };
  await journey.call("/user/userSetting", {
    set_type: "set",
    setting: { practicemode: 0, practicetype: 1, practiceNum: 10 },
  });
  const practice =
    "/pages/examPackage/examCenterPage/chapterPracticePage?id=50103&product_id=501&practice_type=chapter";
  const page = await journey.open(practice, {
    signedIn: true,
    // With every answer request cut off in the browser, the option chosen below stays on the phone
    // as an unsent answer.
    prepare: async (page) => {
      await page.route("**/api/question/answer", (route) => route.abort());
    },
  });
  // The first question may be single or multiple choice, so either kind of control will do.
  const option = page.getByRole("radio").or(page.getByRole("checkbox")).first();
  await option.waitFor();
  // Written after the question has appeared and before the option is clicked, so that the page
  // adds its own unsent answer to the ones placed here.
  await page.evaluate((values) => {
    for (const [key, value] of Object.entries(values)) {
      localStorage.setItem(`quorvel.${key}`, JSON.stringify(value));
    }
  }, before);
  // A missing key reads as null, just like a stored null, so "removed" can be compared with
  // toEqual(null) below.
  const stored = (key: string) =>
    page.evaluate(
      (key) => JSON.parse(localStorage.getItem(`quorvel.${key}`) ?? "null"),
      key,
    );
  await option.click();
  // Two entries: the other student's under 7, and the one the click has just left behind. This
  // makes sure there is something of the deleted student's to remove.
  expect(Object.keys(await stored("unsent_answers"))).toHaveLength(2);

  // The query before the hash forces a real page load. A change of the hash alone would keep the
  // running app, with whatever it holds in memory.
  await page.goto(`${journey.app.url}?anew#${folder}SettingPage/AccountPage`);
  await page.getByRole("button", { name: "账号注销" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("已注销").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.waitForURL(/H5LoginPage/);
  // What must remain is exactly the share of 10010. The interrupted page belonged to 1001 and has
  // to go.
  const after = {
    ...work(10010),
    unsent_answers: othersAnswers,
    interrupted_page: null,
  };
  // Whole values are compared, so work left over from 1001 fails as surely as lost work of 10010.
  // The key is passed along to name the store in the failure message.
  for (const [key, value] of Object.entries(after)) {
    expect(await stored(key), key).toEqual(value);
  }
});

test("a profile is saved whole, and never before it is there", async () => {
  const { interfere } = journey.app.server;
  // Fills fields the page is not going to touch, such as the real name and the card number, so
  // that losing them on saving would show at the end.
  await journey.call("/user/userInfoEdit", {
    name: "林小满",
    real_name: "林满",
    id_card: "330100199806180000",
    birthday: "1998-06-18",
  });
  // The first reading of the profile fails, which leaves the page with nothing it could rightly
  // save.
  interfere.set("/user/personalTalentData", () => {
    throw new Refusal("系统繁忙");
  });
  const page = await journey.open(profilePage, { signedIn: true });
  const click = (name: string) =>
    page.getByRole("button", { name, exact: true }).click();
  await click("确定");
  // No save button may be offered yet: saving an unread profile could replace stored fields with
  // blanks.
  expect(await page.getByRole("button", { name: "保存" }).count()).toBe(0);
  interfere.delete("/user/personalTalentData");
  await click("重试");

  await page.getByLabel("用户名").fill("小满");
  await page.getByRole("button", { name: "生日" }).click();
  const sheet = page.getByRole("dialog", { name: "生日" });
  // Just the day is picked. The expected 1998-06-20 shows that year and month were taken from the
  // stored 1998-06-18.
  await sheet.getByRole("button", { name: "20", exact: true }).click();
  await sheet.getByRole("button", { name: "确认" }).click();
  await page.getByText("1998-06-20").waitFor();
  // The same save is tried twice: first refused, which must not show the success text, then
  // answered for real.
  interfere.set("/user/userInfoEdit", offerMembership);
  await click("保存");
  await click("取消");
  expect(await page.getByText("编辑成功").count()).toBe(0);
  interfere.delete("/user/userInfoEdit");
  await click("保存");
  await page.getByText("编辑成功").waitFor();
  // Read back from the server, where the name sent as "name" appears as "nickname". The typed name
  // and the new day are there, and the untouched fields have kept their values.
  expect(await journey.call("/user/personalTalentData")).toMatchObject({
    nickname: "小满",
    base: {
      real_name: "林满",
      id_card: "330100199806180000",
      birthday: "1998-06-20",
    },
  });
});

test("a new profile photo is saved once it has arrived, and missed if it hasn't", async () => {
  const page = await journey.open(profilePage, { signedIn: true });
  const click = (name: string) =>
    page.getByRole("button", { name, exact: true }).click();
  const choosePhoto = async () => {
    // The wait has to start before the click; a chooser that opened earlier would be missed.
    const chooser = page.waitForEvent("filechooser");
    await click("更新头像");
    const photo = "R0lGODlhAQABAIAAAAAAAP///ywAAAAAAQABAAACAUwAOw==";
    await (
      await chooser
    ).setFiles({
      name: "a.gif",
      mimeType: "image/gif",
      buffer: Buffer.from(photo, "base64"),
    });
  };
  let fail = () => {};
  // The executor runs at once, so fail already holds the resolver when the route is set. Until
  // fail() is called, the upload hangs; then it is aborted.
  const isSlow = new Promise<void>((resolve) => (fail = resolve));
  await page.route("**/object-store", async (route) => {
    await isSlow;
    await route.abort();
  });
  await choosePhoto();
  // Saving while the photo is still on its way must be held back with a message, not go out
  // without the photo.
  await click("保存");
  await page.getByText("图片上传中，请稍候").waitFor();
  await click("确定");
  fail();
  await page.getByText("上传失败").waitFor();
  await click("确定");
  // With the route removed, the second upload can get through.
  await page.unroute("**/object-store");
  await choosePhoto();
  // The picture shown from a .gif address is the sign that the upload has arrived; saving sooner
  // would run into the "please wait" message again.
  await page.locator("img[src$='.gif']").waitFor();
  await click("保存");
  await page.getByText("编辑成功").waitFor();
  // The array must match in length too, so the save tried during the upload sent nothing.
  expect(journey.bodies("/user/userInfoEdit")).toMatchObject([
    { img: expect.stringMatching(/\.gif$/) },
  ]);
});

// Each text under "shown" must occur exactly once and each under "hidden" not at all. Mode 3
// appears twice because there the user table decides which fields belong to the profile.
test.each([
  { mode: 2, shown: ["更新头像", "用户名", "保存"], hidden: ["姓名", "生日"] },
  {
    mode: 3,
    table: "talent",
    shown: ["用户名"],
    hidden: ["更新头像", "姓名", "部门", "保存"],
  },
  {
    mode: 3,
    table: "pel_work_weixin_department_user",
    shown: ["姓名", "部门", "教学部", "题库教研组"],
    hidden: ["更新头像", "用户名", "生日", "保存"],
  },
])(
  "a profile in mode $mode (user table: $table) shows only what belongs there",
  async ({ mode, table, shown, hidden }) => {
    // The mode is changed on the server before the app opens, and the table is put into the
    // browser's storage afterwards, because storage needs an open page.
    await journey.call("/sample/settings", { know_store_auth_open: mode });
    const page = await journey.open(undefined, { signedIn: true });
    await page.evaluate(
      (value) => localStorage.setItem("quorvel.user_table", value),
      JSON.stringify(table ?? ""),
    );
    await page.goto(`${journey.app.url}#${profilePage}`);
    // Going to another hash does not by itself restart the app; the reload makes it read the
    // stored table.
    await page.reload();
    // The masked number marks the profile as loaded. The counts below do not wait, and a "hidden"
    // text would pass too easily on an empty page.
    await page.getByText("138****8000").waitFor();
    for (const text of shown) {
      expect(await page.getByText(text, { exact: true }).count(), text).toBe(1);
    }
    for (const text of hidden) {
      expect(await page.getByText(text, { exact: true }).count(), text).toBe(0);
    }
  },
);

// "way" lists the buttons that lead from the home page to a place offering to bind a number, so
// the two cases also enter from two different pages.
test.each([
  {
    number: "a free number",
    way: ["我的"],
    mobile: "13900139000",
    shown: "139****9000",
    merges: false,
  },
  {
    number: "another account's number",
    way: ["我的", "编辑资料"],
    mobile: "13800138000",
    shown: "138****8000",
    merges: true,
  },
])(
  "whoever came without a number binds $number",
  async ({ way, mobile, shown, merges }) => {
    const page = await journey.open(`${folder}LoginPage/H5LoginPage`, {
      ios: true,
    });
    await page.getByRole("button", { name: "随便逛逛" }).click();
    await page.waitForURL(/NewHomePage/);
    for (const name of way) {
      // The next name is looked for only after the address has changed, so that it is not sought
      // on the page being left.
      const left = page.url();
      await page.getByRole("button", { name, exact: true }).click();
      await page.waitForURL((url) => url.href !== left);
    }
    await page.getByRole("button", { name: "去绑定" }).click();
    const sheet = page.getByRole("dialog");
    await sheet.getByLabel("手机号").click();
    // insertText puts the whole text in at once, as a paste does. The country code and the blank
    // have to be dropped: "+86 13900139000" must be sent as 13900139000.
    await page.keyboard.insertText(`+86 ${mobile}`);
    await sheet.getByRole("button", { name: "获取验证码" }).click();
    await sheet.getByText("秒后重试").waitFor();
    await sheet.getByLabel("短信验证码").click();
    // Blanks in a pasted code are dropped as well: " 123 456" is sent as 123456.
    await page.keyboard.insertText(" 123 456");
    await sheet.getByRole("button", { name: "确认" }).click();
    if (merges) {
      await page
        .getByRole("alertdialog")
        .filter({ hasText: "请确认是否合并" })
        .getByRole("button", { name: "确定" })
        .click();
    }

    // The number may also stand in parts of the document that are not visible; those do not count.
    await page.getByText(shown).filter({ visible: true }).waitFor();
    await sheet.waitFor({ state: "hidden" });
    expect(journey.bodies("/login/sendCode")).toEqual([
      { m_id: 61, mobile, scene: "BIND" },
    ]);
    // A check goes first in both cases. A bind follows only where the number belongs to another
    // account and the merge was confirmed.
    expect(journey.bodies("/user/bindMobile")).toEqual(
      (merges ? ["check", "bind"] : ["check"]).map((type) => ({
        m_id: 61,
        mobile,
        yzcode: "123456",
        type,
      })),
    );
  },
);

test("after a merge the older account keeps its data, but for what was typed", async () => {
  const guest = journey.student("13900139000").user;
  // The check is answered without any effect; the bind signs the session in anew before answering,
  // so later requests come from the older account.
  journey.app.server.interfere.set("/user/bindMobile", ({ type }) => {
    if (type === "bind") journey.signIn("test-session", true);
    return 1;
  });
  // guest.mobile is read here, while it still holds the number. prepare empties it later, so the
  // student is signed in but counts as having no number.
  const page = await journey.open(profilePage, {
    signedIn: guest.mobile,
    prepare: async () => void (guest.mobile = ""),
  });
  const click = (name: string) =>
    page.getByRole("button", { name, exact: true }).click();
  // Typed before the merge, and must outlive the reading of the other account's profile.
  await page.getByLabel("用户名").fill("小满");
  await click("去绑定");
  const sheet = page.getByRole("dialog");
  await sheet.getByLabel("手机号").fill("13800138000");
  await sheet.getByLabel("短信验证码").fill("123456");
  await click("确认");
  let arrive = () => {};
  const isSlow = new Promise<void>((resolve) => (arrive = resolve));
  // Playwright asks the route added last first. The one below therefore aborts one request and is
  // spent, and the repeated request ends up here, waiting for arrive().
  await page.route("**/user/personalTalentData", async (route) => {
    await isSlow;
    await route.continue();
  });
  // The first answer gets lost.
  await page.route("**/personalTalentData", (route) => route.abort(), {
    times: 1,
  });
  await click("确定");
  await page.getByText("绑定成功").waitFor();
  // Saving is pressed while the merged profile is still being held back. It has to wait for that
  // answer, or the guest's fields would be written over the older account's.
  await click("保存");
  arrive();
  await page.getByText("编辑成功").waitFor();
  // Just one save, made of both sources: the typed name, with the real name and birthday of the
  // older account.
  expect(journey.bodies("/user/userInfoEdit")).toMatchObject([
    { name: "小满", real_name: "林小满", birthday: "1998-06-18" },
  ]);
});

test("feedback arrives whole, and once", async () => {
  const page = await journey.open(`${folder}MyFeedbackPage/MyFeedformPage`, {
    signedIn: true,
  });
  const submit = page.getByRole("button", { name: "提交" });
  const close = () => page.getByRole("button", { name: "确定" }).click();
  // force skips Playwright's checks on whether the control can be clicked, so a styled label over
  // the input does not block it.
  await page.getByLabel("播放卡顿").check({ force: true });
  await submit.click();
  await page.getByText("请填写你要反馈的问题").waitFor();
  await close();
  await page.getByPlaceholder("请输入您要反馈的问题").fill("第二讲总是停");
  // Seven digits are too few, so this submission ends in a message.
  await page.getByPlaceholder("请填写联系方式").fill("1380013");
  await submit.click();
  await page.getByText("请填写11位手机号").waitFor();
  await close();
  await page.getByPlaceholder("请填写联系方式").fill("13800138000");
  await submit.dblclick();
  await page.getByText("提交成功,感谢您的宝贵意见").waitFor();
  // A single body in all: neither incomplete attempt sent anything, and the double click sent the
  // form once.
  expect(journey.bodies("/advice/add")).toEqual([
    {
      m_id: 61,
      content: "第二讲总是停",
      phone: "13800138000",
      type: "播放卡顿",
      typeIndex: 2,
      imgs: "",
    },
  ]);
});

test("whoever reads the SMS in another app may soon ask for another code", async () => {
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage");
  await page.getByRole("textbox", { name: "手机号" }).fill("13800138000");
  // Installed before the code is asked for, so the countdown starts on the controlled clock.
  await page.clock.install();
  const ask = page.getByRole("button", { name: "获取验证码" });
  await ask.click();
  await page.getByText("秒后重试").waitFor();
  // The phone's timers sleep meanwhile.
  await page.clock.fastForward(50_000);
  await page.getByText(/^\d秒后重试/).waitFor();
  // That makes 65 seconds in all, and the button to ask again must be back.
  await page.clock.fastForward(15_000);
  await ask.waitFor();
});

test("feedback needs no type where the school has none", async () => {
  // An empty list must take the choice of a type off the page. The form then goes through without
  // one, and the type is still sent, as an empty text.
  journey.app.server.interfere.set("/advice/types", () => []);
  journey.app.server.interfere.set("/advice/add", () => 1);
  const page = await journey.open(`${folder}MyFeedbackPage/MyFeedformPage`, {
    signedIn: true,
  });
  await page.getByText("选择问题类型").waitFor({ state: "detached" });
  await page.getByPlaceholder("请输入您要反馈的问题").fill("第二讲总是停");
  await page.getByPlaceholder("请填写联系方式").fill("13800138000");
  await page.getByRole("button", { name: "提交" }).click();
  await page.getByText("提交成功,感谢您的宝贵意见").waitFor();
  expect(journey.bodies("/advice/add")).toMatchObject([{ type: "" }]);
});

test("in a browser the app is always the newest", async () => {
  // The server announces an update and even forces it, yet the browser must report the newest
  // version and not show the update's text.
  journey.app.server.interfere.set("/index/checkVersion", () => ({
    id: 5,
    url: "https://example.com/app",
    desc: "修复了一些问题",
    force: "1",
  }));
  const page = await journey.open(settingsPage);
  await page.getByRole("button", { name: "检查更新" }).click();
  await page.getByText("已经是最新版本").waitFor();
  expect(await page.getByText("修复了一些问题").count()).toBe(0);
});

test("a deleted account is nobody's: its number makes a new one", async () => {
  const { school } = journey.app.server;
  const [student] = school.users;
  if (!student) throw new Error("no student");
  // Closed directly on the server's data, since this test is about the next login and not about
  // the page.
  closeAccount(school, student);
  await journey.call("/login/appLogin", {
    mobile: "13800138000",
    yzcode: "123456",
    login_type: "CAPTCHA",
  });
  // The login must not revive the closed account: the number is found on the last entry, and there
  // are two entries.
  expect(school.users.at(-1)).toMatchObject({ mobile: "13800138000" });
  expect(school.users).toHaveLength(2);
});

test("whoever saves after the login has ended is led to a new one, and back", async () => {
  const page = await journey.open(profilePage, { signedIn: true });
  const click = (name: string) =>
    page.getByRole("button", { name, exact: true }).click();
  await page.getByRole("textbox", { name: "用户名" }).fill("小满");
  // The sessions end on the server alone. The page does not know yet and learns it from the failed
  // save.
  journey.app.server.school.sessions.clear();
  await click("保存");
  await click("去登录");
  await logIn(page);
  // After the login the student returns to the profile, not to the home page, and the masked
  // number shows that it can be read again.
  await page.waitForURL(/MyUserInfo/);
  await page.getByText("138****8000").waitFor();
});
