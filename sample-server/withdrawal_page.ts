/** Where students who withdraw money tell the sample school who they are at WeChat. */
export const withdrawalPage = `<!doctype html>
<html lang="zh-Hans">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <title>微信提现授权</title>
  <style>
    body { margin: 0; padding: 72px 24px; color: #1f2329; font: 16px/1.6 system-ui, sans-serif; text-align: center }
    h1 { margin: 0 0 8px; font-size: 20px }
    p { margin: 0 0 40px; color: #5c6370 }
    button { width: 100%; height: 48px; border: 0; border-radius: 24px; background: #07883f; color: #fff; font: inherit; font-weight: 600 }
    button:disabled { background: #e5e7eb; color: #5c6370 }
  </style>
  <h1>授权微信收款</h1>
  <p>授权后提现将转入您的微信零钱</p>
  <button type="button">同意授权</button>
  <script>
    const query = new URLSearchParams(location.search);
    const words = document.querySelector("p");
    const button = document.querySelector("button");
    button.onclick = async () => {
      button.disabled = true;
      try {
        const reply = await fetch("/api/sample/bindWechat", {
          method: "POST",
          body: JSON.stringify({ m_id: 1, user_id: query.get("user_id") }),
        });
        const { status, msg } = await reply.json();
        if (status !== 200) throw new Error(msg);
        button.textContent = "已授权";
        words.textContent = "请返回上一页，再次提交提现申请";
      } catch (error) {
        words.textContent = error.message;
        button.disabled = false;
      }
    };
  </script>
</html>`;
