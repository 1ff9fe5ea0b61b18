import {
  checkLiveAccess,
  liveGetBjyToken,
  liveGetSign,
  liveRecentLiveList,
  subscribeLiveReminder,
  type LiveAccess,
  type LiveSession,
  type LiveVendorUser,
} from "@/common/api/live";
import type { Id } from "@/common/api/endpoint";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { authOpenPage, goLogin } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { showToast } from "@/platform/dialogs";
import { loadLiveModule, tripleTemplate } from "@/platform/live_rooms";
import { hasNativeScreen } from "@/platform/native_screen";
import { isInFront, useCurrentPage } from "@/platform/pages";
import type { Ref } from "vue";
import { useBusy } from "./use_busy";
import { onPageReturn } from "./use_page_return";
import { useTicker } from "./use_ticker";

/** Hands the room to the vendor's module, whose screen owns it from then on. */
async function enterLiveRoom(
  session: Pick<LiveSession, "room_id" | "type">,
  user: LiveVendorUser | null | undefined,
): Promise<void> {
  if (!user) throw new Error("暂时无法进入直播间，请稍后重试");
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
  if (!reply) return;
  if (!reply.sign) throw new Error("暂时无法进入直播间，请稍后重试");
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

async function playLiveRecording(room_id: Id): Promise<void> {
  const module = loadLiveModule("BJY-VideoPlayer-PlaybackUI");
  if (!module) return;
  const reply = await stayOnPage()(
    liveGetBjyToken({ room_id, m_id: merchantId() }),
  );
  if (!reply) return;
  if (!reply.token) throw new Error("暂时无法播放回放，请稍后重试");
  module.startPlayback(room_id, reply.token, {});
}

let bookings = 0;

/** True once the reminder is booked; a session that has one already is left alone. */
async function bookLive(session: LiveSession): Promise<boolean> {
  if (Number(session.is_subscribe) !== 0) return false;
  const reply = await subscribeLiveReminder({
    m_id: merchantId(),
    live_id: session.id,
    template_id: useGlobalStore().systemInfos.live_notice_template,
  });
  if (reply === false) return false;
  bookings += 1;
  return true;
}

interface LiveRules {
  /**
   * The session's course must be bought first: without this its page opens. `goOn` takes up what the student wanted,
   * for those who have got the course meanwhile.
   */
  needBuy?: (session: LiveSession, goOn: () => Promise<void>) => unknown;
  /** Whom the vendor lets in; without this the user that comes with the access. */
  vendorUser?: (
    access: LiveAccess,
    session: LiveSession,
  ) => LiveVendorUser | null | undefined;
  /** The sessions are listed for those who have their course: each brings its vendor user along. */
  isOwned?: boolean;
  /** What follows a booked reminder; empty when the button says enough. */
  booked?: string;
}

function openCourse({ product_id: id }: LiveSession) {
  authOpenPage(
    "/pages/shopPackage/ShopDetailPage/ShopDetailPage",
    "navigateTo",
    { id },
  );
}

/** For `useLive`: a booked session of the list says so at once. */
export const markBooked =
  <Session extends LiveSession>(list: Ref<Session[]>) =>
  ({ id }: LiveSession): void => {
    list.value = list.value.map((session) =>
      session.id === id ? { ...session, is_subscribe: 1 } : session,
    );
  };

/**
 * What students do with a session from a list: all of it asks for a login first.
 */
export function useLive(
  onBooked: (session: LiveSession) => void,
  {
    needBuy = openCourse,
    vendorUser = ({ baijiayun_user }) => baijiayun_user,
    isOwned = false,
    booked = "预约成功",
  }: LiveRules = {},
) {
  const [book] = useBusy(async (session: LiveSession) => {
    if (!useUserStore().isLogin) return goLogin();
    const stay = stayOnPage();
    if (!(await bookLive(session))) return;
    onBooked(session);
    await stay();
    if (booked) void showToast(booked);
  });

  /** Nothing of a course is shown to those who have yet to buy it. */
  async function withAccess(
    session: LiveSession,
    show: (access: LiveAccess) => Promise<void>,
    again: (session: LiveSession) => Promise<void>,
  ) {
    if (!useUserStore().isLogin) return goLogin();
    const access = isOwned
      ? { need_buy: 0, baijiayun_user: session.baijiayun_user }
      : await stayOnPage()(
          checkLiveAccess({ m_id: merchantId(), live_id: session.id }),
        );
    if (!access) return;
    if (Number(access.need_buy) === 1) needBuy(session, () => again(session));
    else await show(access);
  }

  const [enter] = useBusy((session: LiveSession): Promise<void> =>
    withAccess(
      session,
      async (access) => {
        if (Number(session.is_join) !== 1) return;
        await enterLiveRoom(session, vendorUser(access, session));
      },
      enter,
    ),
  );
  const [replay] = useBusy((session: LiveSession): Promise<void> =>
    withAccess(session, () => playLiveRecording(session.room_id), replay),
  );

  return { book, enter, replay };
}

/**
 * Lets in whoever waits on the page: until the sessions shown there are over, it asks for them each minute. Nobody is
 * told when that fails, and whatever is newer than the question stays. The function given back asks at once.
 */
export function useLiveWait<T>(
  shown: Ref<T>,
  ask: () => Promise<T | false>,
  sessions: () => Partial<Pick<LiveSession, "is_join">>[] | undefined,
) {
  async function askAgain() {
    const [before, booked] = [shown.value, bookings];
    const now = await ask().catch(() => false as const);
    if (now && shown.value === before && bookings === booked) shown.value = now;
  }

  const page = useCurrentPage();
  useTicker(60_000, () => {
    const waits = sessions()?.some(({ is_join }) => Number(is_join) >= 0);
    if (waits && isInFront(page) && !hasNativeScreen()) void askAgain();
  }).start();
  return askAgain;
}

/** For `<B-LiveingCard>`. */
export async function askRecentLives(): Promise<LiveSession[] | false> {
  const reply = await liveRecentLiveList({
    m_id: merchantId(),
    page: 1,
    limit: 4,
  });
  return reply && (reply.data ?? []);
}

/** Keeps the sessions of a `<B-LiveingCard>` up to date. */
export function useRecentLives(shown: Ref<LiveSession[] | undefined>): void {
  onPageReturn(useLiveWait(shown, askRecentLives, () => shown.value));
}
