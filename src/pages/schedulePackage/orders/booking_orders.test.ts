/*
 * Runs actionsOf twice for each row, as a lesson and as a package, and compares the offered
 * actions joined by spaces, so their order counts too.
 */
import type { LessonOrder } from "@/common/api/schedule_types";
import { expect, test } from "vitest";
import { actionsOf } from "./booking_orders";

type Status = LessonOrder["status"];
const refund = [{}] as LessonOrder["refund"];

test.each<[Status, Partial<LessonOrder>, lesson: string, whole: string]>([
  [0, {}, "cancel", "cancel"],
  [1, { btn_cancel: 1 }, "giveBack sign", "giveBack"],
  [1, { btn_cancel: 0 }, "sign", ""],
  [2, {}, "review", ""],
  [3, {}, "", ""],
  [6, { refund }, "history withdraw", "history withdraw"],
  [7, { btn_cancel: 1 }, "", ""],
  [8, { refund, btn_cancel: 1 }, "history", "history"],
])(
  "in status %i with %j a lesson offers “%s”, a package “%s”",
  (status, more, ...offered) => {
    // Results follow this array: class_type 0 is held against the third column, 2 against the
    // fourth. Spreading `more` last lets a row override the defaults.
    const offers = ([0, 2] as const).map((class_type) =>
      actionsOf({
        status,
        btn_cancel: 0,
        refund: [],
        classtime: { class_type },
        ...more,
      }).join(" "),
    );
    expect(offers).toEqual(offered);
  },
);
