/*
 * Lists a student's certificates from three sources: exams handed in, camps finished and, for the
 * sample login, some earlier ones. Each source yields the same kind of award, so they can be
 * sorted together by time before being turned into the app's records and cut into pages. Nothing
 * is stored: the list is worked out on each call.
 */
import type { UserCertificate } from "../../src/common/api/user";
import { graduationOf, heldPeriods } from "../catalogue/camp_days";
import { daysFromNow, timeText } from "../dates";
import { defineHandlers } from "../handlers";
import { studyRecord } from "../question_bank/access";
import { examProducts } from "../question_bank/papers";
import { pagedList, sampleLogin, signedIn, type UserCall } from "../school";

interface Award {
  name: string;
  at: number;
  picture: string;
}

/** What the sample student was awarded before. */
const earlier: Award[] = [
  ["教师资格证考前训练营结业证书", 34, "camp"],
  ["每日一练全勤证书", 62, "daily"],
].map(([name, daysAgo, picture]) => ({
  name: String(name),
  at: daysFromNow(-Number(daysAgo)),
  picture: `/pictures/certificate/${picture}.png`,
}));

/** Some exams end with a certificate, the first time that they are handed in. */
function earned(call: UserCall): Award[] {
  const { practices } = studyRecord(call);
  return examProducts.flatMap(({ id, name, certificate }) => {
    // Takes the first practice in the list that was handed in, so repeating the exam neither adds
    // a certificate nor changes its date. Practices still open have no `submittedAt` and are
    // passed over.
    const first = practices.find(
      ({ type, targetId, submittedAt }) =>
        type === "professional" && targetId === id && submittedAt,
    );
    return certificate && first
      ? { name, at: first.submittedAt, picture: certificate }
      : [];
  });
}

/** Camps that the student has finished. */
const graduations = (call: UserCall): Award[] =>
  heldPeriods(call).flatMap((period) => {
    const graduation = graduationOf(call, period);
    const { product, spec } = period;
    const name = `${product.card.name}（${spec.name}）`;
    // The name comes after the spread so that it wins over any name in the graduation. A period
    // without a graduation adds nothing.
    return graduation ? { ...graduation, name } : [];
  });

export const handlers = defineHandlers({
  "/user/myCertificate": signedIn((call) => {
    const past = call.user.mobile === sampleLogin.mobile ? earlier : [];
    // Sorts a new array, so the shared `earlier` list keeps its order.
    const awards = [...earned(call), ...graduations(call), ...past].sort(
      (a, b) => b.at - a.at,
    );
    const certificates = awards.map(
      ({ name, at, picture }): UserCertificate => ({
        certificate_name: name,
        create_time: timeText(at),
        cert_img: picture,
      }),
    );
    return pagedList(certificates, call.body);
  }),
});
