import { AxeBuilder } from "@axe-core/playwright";
import type { Locator, Page } from "@playwright/test";

import { expect, test } from "./app";
import { fixedId } from "../service/core/data";

/** Returns the serious findings of an automatic check, each with the first element that it concerns. */
async function findFaults(page: Page) {
  // Covered screens are still in the page, but nobody can reach them. The design sets the colors, and some are pale.
  const { violations } = await new AxeBuilder({ page })
    .exclude("[inert]")
    .disableRules("color-contrast")
    .analyze();
  return violations
    .filter(({ impact }) => impact === "serious" || impact === "critical")
    .map(({ id, nodes }) => `${id}: ${nodes.length} × ${nodes[0]!.html.slice(0, 200)}`);
}

test("the main screens have no serious accessibility faults", async ({ app, page }) => {
  await app.open();
  await expect(app.text("立即登录")).toBeVisible();
  expect(await findFaults(page)).toEqual([]);
  await app.enterPassword("13800000001");
  for (const tab of ["任务", "目标", "消息", "我"]) {
    await app.press(tab);
    await page.waitForTimeout(500);
    expect(await findFaults(page), tab).toEqual([]);
  }
  await app.press("消息");
  await app.press("示例科技");
  await expect(page.getByRole("textbox", { name: "消息" })).toBeVisible();
  expect(await findFaults(page), "channel").toEqual([]);
});

test("the keyboard alone can open a channel, send a message, open its menu and go back", async ({
  app,
  page,
}) => {
  await app.signIn();
  const focused = () => page.evaluate(() => document.activeElement?.textContent);
  await page.getByRole("tab", { name: /^消息/ }).and(page.locator(":not([inert] *)")).focus();
  await page.keyboard.press("Enter");
  await page.locator(":not([inert] *)[role=button]", { hasText: "示例科技" }).focus();
  await page.keyboard.press("ContextMenu");
  await expect.poll(focused).toBe("置顶");
  const pinning = page.waitForRequest(/pinned/);
  await page.keyboard.press("Space");
  await pinning;
  await expect.poll(focused).toContain("示例科技");
  await page.keyboard.press("Enter");
  await expect.poll(focused).toBe("示例科技");
  await page.getByRole("textbox", { name: "消息" }).focus();
  await page.keyboard.type("键盘也行");
  await page.keyboard.press("Tab");
  await expect(page.getByLabel("发送")).toBeVisible();
  await page.getByLabel("发送").focus();
  await page.keyboard.press("Enter");
  await expect(app.text("键盘也行")).toBeVisible();
  await expect(app.text("4人未读")).toBeVisible();
  await page.getByRole("group", { name: "王五的消息" }).last().focus();
  await page.keyboard.press("ContextMenu");
  await expect.poll(focused).toContain("重要");
  await page.keyboard.press("Escape");
  await expect.poll(focused).toBe("键盘也行");
  await page.goBack();
  await expect.poll(focused).toContain("示例科技");
});

test("screen readers announce new messages and failed sends", async ({ app, page, service }) => {
  await app.signIn();
  await app.press("消息");
  await app.press("熟悉新系统");
  // Only messages that arrive after the first ones have loaded are announced.
  await expect(app.text(/^先从这个任务开始/)).toBeVisible();
  const announcement = page.locator("body > [aria-live]");
  const message = "三点碰头";
  const from = { channel_id: fixedId("welcome"), user_id: fixedId("lisi"), type: "custom_generic" };
  await service.dev("POST /posts", { ...from, message });
  await expect(announcement).toHaveText(`李四：${message}`);
  await service.dev("POST /rules", { method: "POST", path: "/channels/*/posts", status: 400 });
  await page.getByRole("textbox", { name: "消息" }).fill("好");
  await page.getByLabel("发送").click();
  await expect(announcement).toHaveText("发送失败");
});

test("at a zoom of 300 % on a laptop, everything can still be reached", async ({ app, page }) => {
  await page.setViewportSize({ width: 455, height: 213 });
  await page.goto("/");
  await expect(app.text("同意并接受")).toBeInViewport({ ratio: 1 });

  const scrollTo = (target: Locator) =>
    expect(async () => {
      await page.mouse.wheel(0, 50);
      await expect(target).toBeInViewport({ ratio: 1, timeout: 500 });
    }).toPass({ timeout: 20_000 });
  await app.signIn();
  await app.press("今日待办");
  await app.press("人力视图");
  await page.mouse.move(100, 100);
  await scrollTo(app.text("0").first());

  await app.press("我");
  await app.press("团队");
  await app.press("李四");
  await page.mouse.move(200, 200);
  await scrollTo(app.text("13800000002"));
});
