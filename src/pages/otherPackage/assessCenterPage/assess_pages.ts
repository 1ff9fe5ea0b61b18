import type { Id } from "@/common/api/endpoint";
import { authOpenPage, type NavigationKind } from "@/common/utils/navigation";

/** The ways between the pages of assessments, for whoever is signed in. */
const folder = "/pages/otherPackage/assessCenterPage";

export const openPaper = (product: Id) =>
  authOpenPage(`${folder}/evaluationPracticePage`, "navigateTo", {
    product_id: product,
  });

/** Shows the answers of a finished practice once more. */
export const openAnswers = (product: Id, practice: Id) =>
  authOpenPage(`${folder}/evaluationPracticePage`, "navigateTo", {
    product_id: product,
    practice_id: practice,
    chooseQindex: 0,
    mode: "lianti",
    state: "complate",
  });

export const openReport = (practice: Id, kind: NavigationKind = "navigateTo") =>
  authOpenPage(`${folder}/answerReportPage`, kind, { id: practice });

export const openReports = (product: Id) =>
  authOpenPage(`${folder}/reportListPage`, "navigateTo", { id: product });
