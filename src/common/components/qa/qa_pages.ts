import type { Id } from "@/common/api/endpoint";
import {
  authOpenPage,
  openPage,
  type NavigationKind,
} from "@/common/utils/navigation";

/** The ways between the pages of paid questions. Most ask for a login first. */
const folder = "/pages/otherPackage/qaCenterPage";

export const openQuestion = (id: Id) =>
  authOpenPage(`${folder}/qaDetailPage`, "navigateTo", { id });

/** The price of an answer may be looked at by anybody. */
export const openLockedAnswer = (id: Id) =>
  openPage(`${folder}/qaDetailPage`, "navigateTo", { id });

/** A question of the student's own ("meto"), or one put to the student ("tome"). */
export const openMyQuestion = (id: Id, from: "meto" | "tome") =>
  authOpenPage(`${folder}/myAskDetailPage`, "navigateTo", {
    id,
    ask_from: from,
  });

/** With a question's id, changes that question or pays for it again. */
export const askAnswerer = (id: Id, askId?: Id) =>
  authOpenPage(`${folder}/qaAskToUserPage`, "navigateTo", {
    id,
    ask_id: askId,
  });

export const openAskSuccess = (id: Id, kind: NavigationKind = "navigateTo") =>
  authOpenPage(`${folder}/qaAskSuccessPage`, kind, { id });

export const openAnswerHistory = (id: Id) =>
  authOpenPage(`${folder}/qaAskLogPage`, "navigateTo", { id });

export const openAnswerer = (id: Id) =>
  authOpenPage(`${folder}/qaUserPage`, "navigateTo", { id });

export const openTopic = (id: Id) =>
  authOpenPage(`${folder}/qaTopicDetailPage`, "navigateTo", { id });

export const openTopicList = (category: { id?: Id; name: string }) =>
  openPage(`${folder}/qaTopicListPage`, "navigateTo", {
    cat_id: category.id,
    cat_name: category.name,
  });

export const qaCentre = `${folder}/qaCenterPage`;

/** What opens the centre on the questions that the student has asked. */
export const askedByMe = { toptype: 2, topchildtype: 0 };
