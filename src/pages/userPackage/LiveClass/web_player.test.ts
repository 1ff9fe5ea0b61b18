/*
 * Checks the address built for each type of player, with the store and the server's answers set
 * before each test. Several values hold characters such as "&", "=" or "+", so the expected
 * addresses also prove that no value can spill into another parameter.
 */
import * as api from "@/common/api/live";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { playerAddress } from "./web_player";

/**
 * Left raw, the nickname would add a `sign` of its own. The avatar is encoded more lightly: "?"
 * and "=" stay, while the space becomes %20 and "#" becomes %23.
 */
const student = {
  nickname: "小满&sign=x",
  bjy_user_id: 9,
  avatar: "https://a.cn/b c.png?w=1#top",
};

beforeEach(() => {
  setActivePinia(createPinia());
  useGlobalStore().store_id = 61;
  useUserStore().token = "a+b";
  vi.spyOn(api, "liveGetLiveUser").mockResolvedValue(student);
  vi.spyOn(api, "liveGetSign").mockResolvedValue({ sign: "s/1=" });
  vi.spyOn(api, "liveGetBjyToken").mockResolvedValue({ token: "t&1" });
});

const entry = { id: "77", video_id: "5", token: "v=1", type: "live" };

test.each([
  [
    "showplayer",
    "/player.php?id=77&video_id=5&token=v%3D1&m_id=61&authorization=a%2Bb",
  ],
  [
    "playerback",
    "/web/playback/index?classid=77&session_id=0&token=t%261&dsp=1&disable_ppt_animate=1",
  ],
  [
    "live",
    `/live/index.html?room_id=77&user_number=9&user_name=${encodeURIComponent(student.nickname)}&user_avatar=https://a.cn/b%20c.png?w=1%23top&sign=s%2F1%3D`,
  ],
])("the address of %s", async (type, address) => {
  expect(await playerAddress({ ...entry, type })).toBe(address);
});

test("a lesson asks the server nothing, and a refused student gets no address", async () => {
  vi.mocked(api.liveGetLiveUser).mockResolvedValue(false);
  // The lesson goes first, since the recording below does call `liveGetLiveUser` and would spoil
  // the check.
  await playerAddress({ ...entry, type: "showplayer" });
  expect(api.liveGetLiveUser).not.toHaveBeenCalled();
  expect(await playerAddress({ ...entry, type: "playerback" })).toBe(false);
  // The refusal ends the attempt before a token is requested.
  expect(api.liveGetBjyToken).not.toHaveBeenCalled();
});

test("a recording plays whatever the vendor knows of the student", async () => {
  // Unlike `false`, `null` is no refusal for a recording, which needs just the room and its token.
  vi.mocked(api.liveGetLiveUser).mockResolvedValue(null);
  expect(await playerAddress({ ...entry, type: "playerback" })).toContain(
    "token=t%261",
  );
});
