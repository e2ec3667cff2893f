import type { Page } from "@playwright/test";

import type { App } from "./app";
import { expect, test } from "./app";

const channel = "熟悉新系统";

async function openChannel(app: App, phone?: string) {
  await app.signIn(phone);
  await app.press("消息");
  await app.press(channel);
}

async function say(app: App, message: string) {
  await app.type("消息", message);
  await app.press("发送");
}

/** Replaces the texts of the page, as browsers do to translate it. */
const replaceTexts = (page: Page) =>
  page.locator("#root").evaluate((root) => {
    const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
    const texts: Text[] = [];
    while (walker.nextNode()) texts.push(walker.currentNode as Text);
    for (const text of texts) {
      const translation = document.createElement("font");
      translation.textContent = text.data;
      text.replaceWith(translation);
    }
  });

test("two members exchange messages and see how many are unread", async ({ app, colleague }) => {
  await openChannel(app);
  await colleague.signIn("13800000002");
  await colleague.press("消息");
  await expect(colleague.text("未读 (2)")).toBeVisible();
  await replaceTexts(colleague.page);

  await say(app, "下午三点开会");
  await expect(app.text("2人未读")).toHaveCount(2);
  await expect(colleague.text("王五：下午三点开会")).toBeVisible();
  await expect(colleague.text("未读 (3)")).toBeVisible();

  await colleague.press(channel);
  await expect(app.text("1人未读")).toHaveCount(2);
  await say(colleague, "好的");
  await expect(app.text("好的")).toBeVisible();
  await colleague.field("返回").click();
  await expect(colleague.text("李四：好的")).toBeVisible();
  await expect(colleague.text("未读 (1)")).toBeVisible();
});

test("a message written offline is sent once when retried", async ({ app, colleague, page }) => {
  await openChannel(app);
  await openChannel(colleague, "13800000002");
  await page.context().setOffline(true);
  await say(app, "地铁里写的");
  await expect(app.text("地铁里写的")).toBeVisible();
  await expect(app.field("重新发送")).toBeVisible();

  await page.context().setOffline(false);
  await app.field("重新发送").click();
  await expect(colleague.text("地铁里写的")).toBeVisible();
  await expect(app.field("重新发送")).toBeHidden();
  await expect(app.text("地铁里写的")).toHaveCount(1);
});

test("unread messages are counted, and read ones reported, after the service has recovered", async ({
  app,
  service,
}) => {
  await service.dev("POST /rules", { path: "/enterprises/posts/summaries", status: 500 });
  await app.signIn("13800000002");
  await app.press("消息");
  await expect(app.text("未读 (2)")).toBeVisible();

  const path = "/channels/*/posts/read";
  await service.dev("POST /rules", { path, status: 502 });
  await app.press(channel);
  await expect.poll(() => service.dev<unknown[]>(`GET /requests?path=${path}`)).toHaveLength(1);
  await app.field("返回").click();
  await expect(app.text("未读 (1)")).toBeVisible();
});

test("a draft survives a reload", async ({ app, page }) => {
  await openChannel(app);
  await app.type("消息", "还没写完");
  const getStored = async () => JSON.stringify(await page.context().storageState({ indexedDB: true }));
  await expect.poll(getStored).toContain("还没写完");

  await page.reload();
  await app.press("消息");
  await expect(app.text("[草稿] 还没写完")).toBeVisible();
  await app.press(channel);
  await expect(app.field("消息")).toHaveValue("还没写完");
});

test("a draft survives a reload on a full disk, and is gone once sent", async ({ app, page }) => {
  await page.addInitScript(() => {
    IDBFactory.prototype.open = () => {
      throw new DOMException("The disk is full", "QuotaExceededError");
    };
  });
  const isStored = async () => JSON.stringify(await page.context().storageState()).includes("draft.");
  const reopen = async () => {
    await page.reload();
    await app.press("消息");
    await app.press(channel);
  };
  await openChannel(app);
  await app.type("消息", "还没写完");
  await expect.poll(isStored).toBe(true);
  await reopen();
  await expect(app.field("消息")).toHaveValue("还没写完");

  await app.press("发送");
  await expect.poll(isStored).toBe(false);
  await reopen();
  await expect(app.text("还没写完")).toHaveCount(1);
  await expect(app.field("消息")).toHaveValue("");
});

test("a message of 4000 characters is sent, a longer one is refused", async ({ app }) => {
  await openChannel(app);
  const longest = "长".repeat(4000);
  await app.type("消息", `${longest}了`);
  await expect(app.text("消息长度")).toBeVisible();
  await app.press("确定");
  await app.press("发送");
  await app.press("确定");
  await expect(app.field("消息")).toHaveValue(`${longest}了`);

  await app.field("消息").press("Backspace");
  await app.field("消息").press("Enter");
  await expect(app.field("消息")).toHaveValue("");
  await expect(app.text(longest)).toBeVisible();
});

test.describe("in a high window", () => {
  test.use({ seed: "demo", viewport: { width: 1000, height: 1800 } });

  test("the message tab shows more than the first page of conversations", async ({ app, service }) => {
    // Reminders would open over the screens.
    await service.dev("POST /rules", { path: "/notices/sendings/**", body: [], times: 9 });
    await app.signIn();
    await app.press("消息");
    await expect(app.text("办公室搬迁")).toBeVisible();
  });
});
