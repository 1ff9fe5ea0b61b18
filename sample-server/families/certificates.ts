import type { UserCertificate } from "../../src/common/api/user";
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
    const first = practices.find(
      ({ type, targetId, submittedAt }) =>
        type === "professional" && targetId === id && submittedAt,
    );
    return certificate && first
      ? { name, at: first.submittedAt, picture: certificate }
      : [];
  });
}

export const handlers = defineHandlers({
  "/user/myCertificate": signedIn((call) => {
    const past = call.user.mobile === sampleLogin.mobile ? earlier : [];
    const awards = [...earned(call), ...past].sort((a, b) => b.at - a.at);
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
