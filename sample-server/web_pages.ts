/*
 * Builds a table from URL path to finished HTML document, once, when the module loads. Chat and
 * download pages are fixed text in one frame; player, playback and live room share another, whose
 * script reads the query in the browser, so one string serves every visitor. The withdrawal page
 * comes complete from its own module.
 */
import { withdrawalPage } from "./withdrawal_page";

/** Web pages of others that the app shows: they belong to the school's chat service and to the app's publisher. */
const page = (title: string, content: string) => `<!doctype html>
<html lang="zh-Hans">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <title>${title}</title>
  <style>
    body { margin: 0; padding: 16px; background: #f3f4f6; color: #1f2329; font: 15px/1.6 system-ui, sans-serif }
    p { width: fit-content; max-width: 80%; margin: 0 0 12px; padding: 10px 14px; border-radius: 4px 14px 14px; background: #fff }
    small { display: block; margin: 8px 0 16px; color: #6b7280; text-align: center }
  </style>
  ${content}
</html>`;

/**
 * Plays the sample film, or shows a live room. What the address says is shown only by its harmless names: it also
 * carries what lets the student in.
 */
const screen = (
  title: string,
  needed: string[],
  words: string,
  content = `<video src="/media/lesson.mp4" controls autoplay playsinline></video>`,
) => `<!doctype html>
<html lang="zh-Hans">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <meta name="referrer" content="no-referrer" />
  <title>${title}</title>
  <style>
    body { display: grid; align-content: center; min-height: 100vh; margin: 0; background: #17191f; color: #fff; font: 15px/1.6 system-ui, sans-serif; text-align: center }
    video, .board { display: grid; place-content: center; width: 100%; aspect-ratio: 16 / 9; background: #1e2c4a }
    p { margin: 16px }
  </style>
  ${content}
  <p></p>
  <script>
    const query = new URLSearchParams(location.search);
    const missing = ${JSON.stringify(needed)}.filter((name) => !query.get(name));
    if (missing.length) document.querySelector("video, .board").remove();
    document.querySelector("p").textContent = missing.length
      ? "缺少参数 " + missing
      : ${JSON.stringify(words)}.replace(/{(\\w+)}/g, (_, name) => query.get(name));
  </script>
</html>`;

/**
 * For a screen, the list names query parameters that must be present and not empty; {name} in the
 * words is filled from the query. With /web/playback/index?classid=7 the token is missing, so the
 * script removes the video and writes "缺少参数 token". With both given it shows "直播间 7 的示例回放", and
 * the token stays unshown because the words don't name it. Content passed instead of the video
 * needs the class "board", or the script finds nothing to remove and fails before it writes the
 * message.
 */
export const webPages: Record<string, string> = {
  "/customer-service": page(
    "在线客服",
    `<small>示例客服 · 服务时间 9:00–21:00</small>
  <p>您好，这里是启明网校客服，请问有什么可以帮您？</p>
  <p>课程、题库和订单的问题都可以问我。也可以拨打 <b>400-100-2000</b>。</p>`,
  ),
  "/index/app_dowmlod": page(
    "app下载",
    `<small>示例下载页</small>
  <p>启明网校 App，安卓和苹果手机都能用。正式的下载页由应用发布方提供。</p>`,
  ),
  "/withdrawal": withdrawalPage,
  "/player.php": screen("课程播放", ["id", "m_id"], "示例课程视频"),
  "/web/playback/index": screen(
    "直播回放",
    ["classid", "token"],
    "直播间 {classid} 的示例回放",
  ),
  "/live/index.html": screen(
    "直播间",
    ["room_id", "user_number", "sign"],
    "{user_name}，欢迎来到直播间 {room_id}",
    `<div class="board">示例课堂画面</div>`,
  ),
};
