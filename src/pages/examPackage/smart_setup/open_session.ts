import { authOpenPage, type EntryParams } from "@/common/utils/navigation";

/** Opens the session of the practices that the server puts together. */
export function openSmartSession(
  title: string,
  practice_type: "weak" | "preventforget" | "intelligent",
  params: EntryParams = {},
): void {
  authOpenPage(
    "/pages/examPackage/examCenterPage/forgetPracticePage",
    "navigateTo",
    { title, practice_type, chooseQindex: 0, ...params },
  );
}
