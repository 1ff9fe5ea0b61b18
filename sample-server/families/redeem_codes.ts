/*
 * Lets signed-in users redeem codes and read their log of one type, a page at a time.
 */
import { redeem, redeemLog } from "../catalogue/redeem_codes";
import { defineHandlers } from "../handlers";
import { pageOf, requiredNumber, signedIn } from "../school";

export const handlers = defineHandlers({
  "/user/markingCode": signedIn(redeem),
  "/user/codeLog": signedIn((call) =>
    pageOf(redeemLog(call, requiredNumber(call.body, "type")), call.body),
  ),
});
