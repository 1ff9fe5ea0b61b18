import {
  checkLiveAccess,
  liveGetBjyToken,
  liveGetSign,
  subscribeLiveReminder,
  type LiveSession,
  type LiveVendorUser,
} from "@/common/api/live";
import type { Id } from "@/common/api/endpoint";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { authOpenPage, goLogin } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { showToast } from "@/platform/dialogs";
import { loadLiveModule } from "@/platform/live_rooms";
import { useBusy } from "./use_busy";

const tripleTemplate = 2;

/** Hands the room to the vendor's module, whose screen owns it from then on. */
export async function enterLiveRoom(
  session: Pick<LiveSession, "room_id" | "type">,
  user: LiveVendorUser | null | undefined,
): Promise<void> {
  if (!user) return;
  const module = loadLiveModule("BJY-LiveUI-Module");
  if (!module) return;
  const stay = stayOnPage();
  const { room_id } = session;
  const { nickname: name, bjy_user_id: number, avatar } = user;
  const reply = await stay(
    liveGetSign({
      room_id,
      user_name: name,
      user_number: number,
      user_role: 0,
      user_avatar: avatar,
      group_id: 0,
      m_id: merchantId(),
    }),
  );
  if (!reply || !reply.sign) return;
  const start =
    Number(session.type) === tripleTemplate
      ? "startLiveTripleTemplateWithSign"
      : "startProfessionalLiveTemplateWithSign";
  module[start](room_id, reply.sign, {
    name,
    number,
    type: 0,
    avatar,
    groupId: 0,
  });
}

export async function playLiveRecording(room_id: Id): Promise<void> {
  const module = loadLiveModule("BJY-VideoPlayer-PlaybackUI");
  if (!module) return;
  const reply = await stayOnPage()(
    liveGetBjyToken({ room_id, m_id: merchantId() }),
  );
  if (reply && reply.token) {
    module.startPlayback(room_id, reply.token, {});
  }
}

/** True once the reminder is booked; a session that has one already is left alone. */
export async function bookLive(session: LiveSession): Promise<boolean> {
  if (Number(session.is_subscribe) !== 0) return false;
  const reply = await subscribeLiveReminder({
    m_id: merchantId(),
    live_id: session.id,
    template_id: useGlobalStore().systemInfos.live_notice_template,
  });
  return reply !== false;
}

/**
 * What students do with a session from a list: both ask for a login first, and stop without a word when the
 * server refuses.
 */
export function useLive(onBooked: (session: LiveSession) => void) {
  const [book] = useBusy(async (session: LiveSession) => {
    if (!useUserStore().isLogin) return goLogin();
    const stay = stayOnPage();
    if (!(await bookLive(session).catch(() => false))) return;
    onBooked(session);
    await stay();
    void showToast("预约成功");
  });

  async function checkAndEnter(session: LiveSession) {
    const access = await stayOnPage()(
      checkLiveAccess({ m_id: merchantId(), live_id: session.id }),
    );
    if (!access) return;
    if (Number(access.need_buy) === 1) {
      authOpenPage(
        "/pages/shopPackage/ShopDetailPage/ShopDetailPage",
        "navigateTo",
        { id: session.product_id },
      );
    } else if (Number(session.is_join) === 1) {
      await enterLiveRoom(session, access.baijiayun_user);
    }
  }
  const [enter] = useBusy(async (session: LiveSession) => {
    if (!useUserStore().isLogin) return goLogin();
    await checkAndEnter(session).catch(() => undefined);
  });

  return { book, enter };
}
