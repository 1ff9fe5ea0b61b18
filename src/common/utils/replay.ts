import type { Id } from "@/common/api/endpoint";
import type { LiveRecording } from "@/common/api/study";
import { showMessage } from "@/platform/dialogs";
import { replayPage } from "./main_pages";
import { authOpenPage } from "./navigation";

/** Opens a lesson that is the recording of a live session. */
export function openReplay(
  id: Id | undefined,
  { video_id, player_token: token }: Partial<LiveRecording>,
): unknown {
  // The vendor takes its time after a session.
  if (!video_id) return showMessage("课程视频还没有准备好");
  return authOpenPage(replayPage, "navigateTo", {
    id,
    video_id,
    token,
    type: "showplayer",
  });
}
