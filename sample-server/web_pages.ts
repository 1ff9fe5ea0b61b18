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
};
