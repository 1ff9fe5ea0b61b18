/** The keyboard that phones draw over the page. */
import { onScopeDispose, readonly, ref } from "vue";

/** Pixels at the foot of the page that it covers. Phones that make the page smaller in its place say 0. */
export function useKeyboardHeight() {
  const height = ref(0);
  const view = window.visualViewport;
  const measure = () => {
    if (!view) return;
    // Whoever has enlarged the page sees less of it too.
    const covered =
      view.scale === 1 ? innerHeight - view.height - view.offsetTop : 0;
    height.value = Math.max(0, Math.round(covered));
  };
  measure();
  view?.addEventListener("resize", measure);
  view?.addEventListener("scroll", measure);
  onScopeDispose(() => {
    view?.removeEventListener("resize", measure);
    view?.removeEventListener("scroll", measure);
  });
  return readonly(height);
}
