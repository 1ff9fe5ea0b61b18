import { resourcePackLog } from "@/common/api/resource_pack";
import { studyLog, type PlayableMedia } from "@/common/api/study";
import { trainCampLog } from "@/common/api/train_camp";
import type { Id } from "@/common/api/endpoint";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { onPageHide, onPageShow, onPageUnload } from "@/platform/pages";
import { onBeforeUnmount, ref, watch } from "vue";

export interface StudyPlayerProps {
  studyData: PlayableMedia;
  /** 0: a lesson of a course. Any other: one of a training camp. */
  comefrom?: number | string;
  /** The resource pack that holds the file, if one does. */
  packId?: Id;
}

/** Seconds of a lesson between two reports. */
const interval = 5;

/**
 * Tells the server how far the student is in what a player plays. `reportedAt` is the place that the server knows
 * of the first lesson. Some reports are answered with a picture for the student.
 */
export function useStudyReport(props: StudyPlayerProps, reportedAt = 0) {
  const user = useUserStore();
  const { token } = user;
  let reported = reportedAt;
  /** Unknown until the lesson plays: a look at it must not move the place where the student stopped. */
  let position: number | undefined;
  let isLost = false;
  const picture = ref("");
  const isPictureShown = ref(false);

  function send(time: number): Promise<unknown> {
    const report = { source_id: props.studyData.id, time, m_id: merchantId() };
    if (props.packId !== undefined) {
      return resourcePackLog({ ...report, pack_id: props.packId });
    }
    return Number(props.comefrom ?? 0) === 0
      ? studyLog(report).then(showPicture)
      : trainCampLog(report);
  }

  function showPicture(address: string | object | null | false) {
    if (typeof address !== "string" || !address) return;
    picture.value = address;
    isPictureShown.value = true;
  }

  /** Nobody is kept from learning by a report that gets lost. */
  function report(time: number) {
    reported = time;
    // Somebody else has signed in, in another window: it is not their place.
    if (user.token !== token) return;
    isLost = false;
    send(time).catch(() => (isLost = true));
  }

  watch(
    () => props.studyData.id,
    () => {
      reported = 0;
      position = undefined;
    },
    // Before the new lesson can be left again.
    { flush: "sync" },
  );

  function onPosition(seconds: number) {
    const isFirst = position === undefined;
    position = Math.trunc(seconds);
    // What was seen to its end has begun anew.
    if (isFirst) reported = Math.min(reported, position);
    if (position - reported >= interval) report(position);
  }

  function onEnd(seconds: number) {
    position = Math.trunc(seconds);
    report(position);
  }

  /** The student may go on elsewhere before the page is closed: what is known would set the course back then. */
  function reportRest() {
    if (position === undefined || (position === reported && !isLost)) return;
    report(position);
  }
  onPageHide(reportRest);
  // So would what has played behind a locked screen since.
  onPageShow(() => (reported = position ?? reported));

  function close() {
    reportRest();
    position = undefined;
  }
  onBeforeUnmount(close);
  // The page below loads what the student has learnt as soon as this one is left, which is earlier.
  onPageUnload(close);

  return { onPosition, onEnd, picture, isPictureShown };
}
