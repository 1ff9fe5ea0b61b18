/** Sound and video: one thing plays at a time, and only on the page in front. */
import { onBeforeUnmount, readonly, ref, shallowRef, type Ref } from "vue";
import { onPageHide, topPage, useCurrentPage } from "./pages";

let playing: HTMLMediaElement | undefined;

/** Nothing may play into a recording. */
export function pausePlayer(): void {
  playing?.pause();
}

/** Looks after a player of the calling component. Call it in setup, and the result whenever it starts. */
export function useSoloPlayer(
  player: Readonly<Ref<HTMLMediaElement | undefined>>,
): () => void {
  const page = useCurrentPage();
  onPageHide(() => {
    // Listening goes on while the phone is locked, but not under another page.
    if (topPage() !== page) player.value?.pause();
  });
  onBeforeUnmount(() => {
    player.value?.pause();
    if (playing === player.value) playing = undefined;
  });
  return () => {
    if (playing !== player.value) playing?.pause();
    playing = player.value;
  };
}

/** Whoever turns the phone to see a film larger finds it on screen, wherever the page was scrolled. */
export function showWhenTurned(film: Readonly<Ref<HTMLElement | undefined>>) {
  const side = matchMedia("(orientation: landscape)");
  const show = () => {
    // The whole screen shows it already, and leads back to where the page was.
    if (!side.matches || document.fullscreenElement) return;
    const isPlaying =
      playing?.paused === false && film.value?.contains(playing);
    if (isPlaying) film.value?.scrollIntoView();
  };
  side.addEventListener("change", show);
  onBeforeUnmount(() => side.removeEventListener("change", show));
}

/** Gives a video its address, by way of a small player of its own for streams that the phone cannot read. */
export async function loadVideo(
  video: HTMLVideoElement,
  address: string,
  onError: () => void,
): Promise<() => void> {
  const isStream = /\.m3u8(?:$|[?#])/i.test(address);
  if (!isStream || video.canPlayType("application/vnd.apple.mpegurl")) {
    video.src = address;
    return () => undefined;
  }
  const { default: Hls } = await import("hls.js/light");
  const stream = new Hls();
  stream.on(Hls.Events.ERROR, (_event, { fatal }) => {
    if (fatal) onError();
  });
  stream.loadSource(address);
  stream.attachMedia(video);
  return () => stream.destroy();
}

/** Plays short sounds, each in place of the one before, as long as the calling component is there. */
export function useSoundPlayer() {
  const player = shallowRef<HTMLMediaElement>();
  const started = useSoloPlayer(player);
  /** The address that is heard, or empty. */
  const playing = ref("");

  function stop(): void {
    player.value?.pause();
    playing.value = "";
  }

  /** Without an address it only ends what is heard. Throws when the sound can't be played. */
  async function play(address: string): Promise<void> {
    stop();
    if (!address) return;
    // One element for all sounds: phones let only those speak that a tap has started once.
    const element = (player.value ??= new Audio());
    element.onended = element.onpause = () => (playing.value = "");
    started();
    playing.value = address;
    element.src = address;
    try {
      await element.play();
    } catch (error) {
      // Another sound has taken its place, or the page was left.
      if (error instanceof DOMException && error.name === "AbortError") return;
      if (playing.value === address) playing.value = "";
      throw new Error("声音播放失败，请稍后重试", { cause: error });
    }
  }

  return { playing: readonly(playing), play, stop };
}
