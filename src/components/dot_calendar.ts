/** Of the calendars that put a dot on some days: what their pages may set. */
export interface DotCalendarProps {
  weekstart?: number;
  markDays?: readonly string[];
  headerBar?: boolean;
  open?: boolean;
  collapsible?: boolean;
  /** Days to come can't be chosen. */
  disabledAfter?: boolean;
  systemColor?: string;
  systemColorOp?: string;
}

export const dotCalendarDefaults = {
  weekstart: 0,
  markDays: () => [],
  headerBar: true,
  open: true,
  collapsible: true,
  systemColor: "#4d7df9",
  systemColorOp: "#a8c0ff",
};
