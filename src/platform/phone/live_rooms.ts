/*
 * Opens the vendor's live rooms and playbacks through the phone's services. A page gets a module
 * from `loadLiveModule` and calls its functions by name; each call pauses the player, then passes
 * its arguments on to `callService`. Failures end in a message here, so callers needn't catch
 * them.
 */
import { showMessage } from "../dialogs";
import type { LiveModules } from "../live_rooms";
import { pausePlayer } from "../media";
import { callService, hasService, mayBeCancelled, reasonOf } from "./services";

export { tripleTemplate } from "../live_rooms";

/** The vendor's functions by their names. The pages don't wait for them: what goes wrong is told here. */
function functionsOf<Name extends string>(
  module: keyof LiveModules,
  names: Name[],
  failure: string,
) {
  const start = async (name: Name, args: unknown[]) => {
    // Lessons would go on speaking under the room.
    pausePlayer();
    try {
      await callService(module, name, ...args);
    } catch (error) {
      // Turning away from the room is no failure, so nothing is shown.
      if (mayBeCancelled(error)) return;
      await showMessage(reasonOf(error, failure));
    }
  };
  // Builds one function for each name: `startPlayback(a, b)` becomes `callService(module,
  // "startPlayback", a, b)`.
  return Object.fromEntries(
    names.map((name) => [name, (...args: unknown[]) => start(name, args)]),
  ) as Record<Name, (...args: unknown[]) => Promise<void>>;
}

const modules: LiveModules = {
  "BJY-LiveUI-Module": functionsOf(
    "BJY-LiveUI-Module",
    [
      "startLiveTripleTemplateWithSign",
      "startProfessionalLiveTemplateWithSign",
      "startLiveTripleTemplateWithCode",
      "startProfessionalLiveTemplateWithCode",
    ],
    "暂时无法进入直播间，请稍后重试",
  ),
  "BJY-VideoPlayer-PlaybackUI": functionsOf(
    "BJY-VideoPlayer-PlaybackUI",
    ["startPlayback"],
    "暂时无法播放回放，请稍后重试",
  ),
};

export function loadLiveModule<N extends keyof LiveModules>(
  name: N,
): LiveModules[N] | undefined {
  // Whoever gets undefined needn't explain it, as the message is already on its way.
  if (hasService(name)) return modules[name];
  void showMessage("当前应用不支持直播间");
  return undefined;
}
