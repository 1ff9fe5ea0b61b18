import { defineHandlers } from "../handlers";
import { userState } from "../school";

/** Towards the points task of sharing. */
export const shares = userState(() => ({ count: 0 }));

export const handlers = defineHandlers({
  "/IntegralCenter/setShareLog": ({ school, user }) => {
    if (user) shares({ school, user }).count += 1;
  },
});
