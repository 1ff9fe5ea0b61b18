import { currentVisit } from "@/platform/pages";
import { ref } from "vue";

/** Counts what was answered after its form had been left: the page below has loaded its order too early then. */
export const lateChanges = ref(0);

export function changeOrder<T>(request: Promise<T>): Promise<T> {
  const visit = currentVisit();
  return request.finally(() => {
    if (currentVisit() !== visit) lateChanges.value += 1;
  });
}
