/** The web pages that play lessons, recordings and live rooms without the vendor's modules. */
import {
  liveGetBjyToken,
  liveGetLiveUser,
  liveGetSign,
} from "@/common/api/live";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { buildQueryString } from "@/common/utils/navigation";
import { settings } from "@/settings";

export interface PlayerEntry {
  /** Of the lesson, with "showplayer"; else the vendor's room number. */
  id: string;
  video_id: string;
  token: string;
  type: string;
}

/** An address as the value of a parameter: it stays legible, and ends nothing. */
const encodeAddress = (address: string) =>
  encodeURI(address).replaceAll("#", "%23");

function lessonAddress({ id, video_id, token }: PlayerEntry): string {
  const query = buildQueryString({
    id,
    video_id,
    token,
    m_id: merchantId(),
    authorization: useUserStore().token ?? "",
  });
  return `${settings.webPlayerBaseUrl}/player.php${query}`;
}

async function recordingAddress(room_id: string): Promise<string | false> {
  // The vendor learns of the student by this; the page itself needs only the room.
  if ((await liveGetLiveUser({ m_id: merchantId() })) === false) return false;
  const access = await liveGetBjyToken({ room_id, m_id: merchantId() });
  if (!access) return false;
  if (!access.token) throw new Error("课程视频还没有准备好");
  const query = buildQueryString({
    classid: room_id,
    session_id: 0,
    token: access.token,
    dsp: 1,
    disable_ppt_animate: 1,
  });
  return `${settings.livePlaybackBaseUrl}/web/playback/index${query}`;
}

async function roomAddress(room_id: string): Promise<string | false> {
  const user = await liveGetLiveUser({ m_id: merchantId() });
  if (!user) return false;
  const { bjy_user_id: user_number, nickname: user_name, avatar } = user;
  const access = await liveGetSign({
    room_id,
    m_id: merchantId(),
    user_number,
    user_name,
    user_avatar: avatar,
    user_role: 0,
  });
  if (!access) return false;
  const student = buildQueryString({ room_id, user_number, user_name });
  const sign = encodeURIComponent(access.sign);
  return `${settings.webPlayerBaseUrl}/live/index.html${student}&user_avatar=${encodeAddress(avatar ?? "")}&sign=${sign}`;
}

/** It lets whoever has it in as the student: for the web view only. */
export async function playerAddress(
  entry: PlayerEntry,
): Promise<string | false> {
  if (entry.type === "showplayer") return lessonAddress(entry);
  return entry.type === "playerback"
    ? recordingAddress(entry.id)
    : roomAddress(entry.id);
}
