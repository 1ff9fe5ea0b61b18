import { endpoint, publicEndpoint } from "./endpoint";

export interface PointsTask {
  id: number;
  name: string;
  /** HTML. */
  desc: string;
  integral: number;
  /** What the task asks for, and so where it is done. */
  source: number;
  can_revieve: number;
  is_revieve: number;
  integral_array?: { qr_code: string };
}

export interface SignDay {
  is_sign: number;
  /** The points of signing in that day. */
  sign_integral: number;
  show_day: string;
}

export interface PointsCentre {
  user_integral: number;
  /** HTML. */
  integral_rule: string;
  open_sign_task: number;
  /** 1 while the reminder is on. */
  integral_sign_notice: number;
  /** Of no interest while `open_sign_task` is 0. */
  sign_info?: {
    /** 1: sign in without being asked. */
    anto_sign: number;
    continuous_day: number;
    sign_tip: string;
    date_array: SignDay[];
  };
  task_once: PointsTask[];
  task_daily: PointsTask[];
}

export const integralCenterSetShareLog = publicEndpoint<unknown, unknown>(
  "/IntegralCenter/setShareLog",
);
export const integralCenterIndex = endpoint<unknown, PointsCentre>(
  "/IntegralCenter/index",
);
export const integralCenterReceive = endpoint<{ task_id: number }, unknown>(
  "/IntegralCenter/receive",
);
export const integralCenterSign = endpoint<unknown, unknown>(
  "/IntegralCenter/sign",
);
/** Turns the reminder on or off, whichever it isn't; the reply is its new state. */
export const integralCenterSignNotice = endpoint<unknown, number>(
  "/IntegralCenter/signNotice",
);
