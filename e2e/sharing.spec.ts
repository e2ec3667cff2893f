import { expect, test, type App } from "./app";

/** Shares a text and files as another app would: a test page stores them and opens the share screen. */
async function share(app: App, text: string, names: string[]) {
  await app.page.goto("/share_test");
  await app.page.getByLabel("文字").fill(text);
  const files = names.map((name) => ({ name, mimeType: "text/plain", buffer: Buffer.from(name) }));
  await app.page.getByLabel("文件").setInputFiles(files);
  await app.page.getByText("分享到Wendro").click();
}

/** Signs in and waits until the app has stored its state, because the share screen reads it. */
async function signIn(app: App) {
  await app.signIn();
  const isStored = async () =>
    JSON.stringify(await app.page.context().storageState({ indexedDB: true })).includes("示例科技");
  await expect.poll(isStored).toBe(true);
}

test("text and files shared from another app arrive once, even after a failed send", async ({
  app,
  page,
  service,
}) => {
  await share(app, "看看这个", []);
  await expect(app.text("必须登入：使用此应用前请先登入。")).toBeVisible();
  await signIn(app);
  await share(app, "看看这个", ["会议纪要.txt"]);
  await expect(app.text("会议纪要.txt")).toBeVisible();

  await app.type("留言", "长".repeat(4001));
  await app.press("发送");
  await expect(app.text("Character count: 4001/4000")).toBeVisible();
  await app.press("确定");
  await app.type("留言", "看看这个");
  await app.press("发送");
  await expect(app.text("必须选择一个分享到的消息")).toBeVisible();
  await app.press("确定");
  await app.press("消息");
  await app.press("搜索");
  await app.type("搜索", "示例");
  await app.press("示例科技");
  await service.dev("POST /rules", { method: "POST", path: "/**/posts**", status: 500 });
  await app.press("发送");
  await app.press("重新发送");
  await page.waitForURL("**/share_test");

  await page.goto("/");
  await app.press("消息");
  await app.press("示例科技");
  await expect(app.text("会议纪要.txt")).toHaveCount(1);
  await expect(app.text("看看这个")).toHaveCount(1);
});

test("more than five shared files are refused", async ({ app }) => {
  await signIn(app);
  await share(app, "", ["1.txt", "2.txt", "3.txt", "4.txt", "5.txt", "6.txt"]);
  await expect(app.text("共享限制最多 5 个文件。")).toBeVisible();
  await expect(app.text("发送")).toHaveCount(0);
});
