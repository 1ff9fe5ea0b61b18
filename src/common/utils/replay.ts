import type { Id } from "@/common/api/endpoint";
import type { LiveRecording } from "@/common/api/study";
import { replayPage } from "./main_pages";
import { authOpenPage } from "./navigation";

/** Opens a lesson that is the recording of a live session. */
export function openReplay(
  id: Id | undefined,
  { video_id, player_token: token }: Partial<LiveRecording>,
): void {
  authOpenPage(replayPage, "navigateTo", {
    id,
    video_id,
    token,
    type: "showplayer",
  });
}
