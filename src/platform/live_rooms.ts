/**
 * The live-class vendor's modules, which run a live room or a recording on a screen of their own. With the sample
 * server a stand-in takes their place.
 */
import { settings } from "@/settings";
import { showMessage } from "./dialogs";
import { showNativeScreen } from "./native_screen";

type RoomId = number | string;

/** Rooms of this type open in the triple template, all others in the professional one. */
export const tripleTemplate = 2;

export interface LiveRoomUser {
  name: string;
  number: number | string;
  /** A student. */
  type: 0;
  avatar: string;
  groupId: 0;
}

type EnterWithSign = (
  roomId: RoomId,
  sign: string,
  user: LiveRoomUser,
) => unknown;
type EnterWithCode = (
  studentCode: string,
  userName: string,
  options: object,
) => unknown;

export interface LiveModules {
  "BJY-LiveUI-Module": {
    startLiveTripleTemplateWithSign: EnterWithSign;
    startProfessionalLiveTemplateWithSign: EnterWithSign;
    startLiveTripleTemplateWithCode: EnterWithCode;
    startProfessionalLiveTemplateWithCode: EnterWithCode;
  };
  "BJY-VideoPlayer-PlaybackUI": {
    startPlayback: (roomId: RoomId, token: string, options: object) => unknown;
  };
}

async function openStandIn(title: string, userName = "") {
  const { default: screen } = await import("./LiveRoomStandIn.vue");
  await showNativeScreen(screen, { title, userName });
}

const standIns: LiveModules = {
  "BJY-LiveUI-Module": {
    startLiveTripleTemplateWithSign: (roomId, _sign, user) =>
      openStandIn(`三分屏直播间 ${roomId}`, user.name),
    startProfessionalLiveTemplateWithSign: (roomId, _sign, user) =>
      openStandIn(`专业直播间 ${roomId}`, user.name),
    startLiveTripleTemplateWithCode: (_code, userName) =>
      openStandIn("三分屏直播间", userName),
    startProfessionalLiveTemplateWithCode: (_code, userName) =>
      openStandIn("专业直播间", userName),
  },
  "BJY-VideoPlayer-PlaybackUI": {
    startPlayback: (roomId) => openStandIn(`课程回放 ${roomId}`),
  },
};

/** The module of that name; undefined when the phone has none, which the user has then been told. */
export function loadLiveModule<N extends keyof LiveModules>(
  name: N,
): LiveModules[N] | undefined {
  if (settings.usesSampleServer) return standIns[name];
  void showMessage("当前设备不支持直播间，请使用手机应用观看");
  return undefined;
}
