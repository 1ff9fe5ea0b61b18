import type { Id } from "@/common/api/endpoint";
import { forgetDraftsOf } from "@/common/components/qa/answer_drafts";
import { keptRecords } from "@/common/utils/kept_records";
import { forgetInterrupted } from "@/common/utils/login_return";
import { sameValue } from "@/common/utils/same_value";

interface Owned {
  student?: Id;
}

/** A logout keeps unfinished work for the next login. A deleted account has none; other students' work stays. */
export function forgetWorkOf(student: Id): void {
  const isTheirs = (record?: Owned) => sameValue(record?.student, student);
  keptRecords<Record<string, Owned>>("unsent_answers").forgetWhere(
    (_, answers) => Object.values(answers).some(isTheirs),
  );
  keptRecords<Owned>("assess_attempts").forgetWhere((_, attempt) =>
    isTheirs(attempt),
  );
  keptRecords("unanswered_orders").forgetWhere((key) =>
    key.startsWith(`${student} `),
  );
  forgetDraftsOf(student);
  forgetInterrupted(student);
}
