import { dialPhone } from "@/platform/device";

/** Dials a campus, or whoever else has a telephone. */
export async function goScheduleService(number: string): Promise<void> {
  if (!number) return;
  try {
    await dialPhone(number);
    console.debug("拨号成功");
  } catch {
    console.debug("拨号失败");
  }
}
