import type { Page } from "@playwright/test";

import { expect, test } from "./app";
import { fixedId } from "../service/core/data";

const count = 240;
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

test.beforeEach(async ({ app, service }) => {
  const from = { channel_id: fixedId("welcome"), user_id: fixedId("lisi"), type: "custom_generic" };
  for (const n of range(1, count)) {
    const message = `第${n}条${"，说来话长".repeat((n * 7) % 5)}`;
    await service.dev("POST /posts", { ...from, message });
  }
  await app.signIn();
  await app.press("消息");
  await app.press("熟悉新系统");
  await expect(app.text(/^第240条/)).toBeVisible();
});

/** The numbers of the posts in view, from top to bottom. */
const getVisiblePosts = (page: Page) =>
  page.getByText(/^第\d+条/).evaluateAll(async (texts) => {
    await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
    return texts
      .map((text) => ({ text, top: text.getBoundingClientRect().top }))
      .filter(({ top }) => top > 60 && top < innerHeight - 60)
      .sort((one, other) => one.top - other.top)
      .map(({ text }) => parseInt(text.textContent!.slice(1)));
  });

/**
 * Scrolls until a post is in view, and returns the numbers of all posts that were seen on the way. The steps are small
 * because a busy browser may take two at once.
 */
async function scrollTo(page: Page, post: number, step: number) {
  const seen = new Set<number>();
  await page.mouse.move(200, 400);
  while (!seen.has(post)) {
    const inView = await getVisiblePosts(page);
    expect(inView).toEqual(range(inView[0]!, inView.at(-1)!));
    for (const n of inView) seen.add(n);
    await page.mouse.wheel(0, step);
  }
  return [...seen].sort((one, other) => one - other);
}

test("240 posts scroll back to the first and forward again without gaps or duplicates", async ({ page }) => {
  expect(await scrollTo(page, 1, -300)).toEqual(range(1, count));
  expect(await scrollTo(page, count, 300)).toEqual(range(1, count));
});

test("the new-messages button leads to the first unread post, newer ones follow", async ({
  app,
  page,
  service,
}) => {
  await scrollTo(page, count - 30, -300);
  await service.dev("POST /rules", { path: "/channels/*/posts/*/before/*/after/*", hold: "unread" });
  await app.press(app.text(/条新消息$/));
  // A message that is sent while the unread posts are loading is shown at once.
  await app.type("消息", "收到");
  await app.press("发送");
  await expect(app.text("收到")).toBeInViewport();
  await service.dev("POST /rules/unread/release");

  await app.press(app.text(/条新消息$/));
  await expect(app.text(/^第1条/)).toBeInViewport();
  expect(await scrollTo(page, count, 300)).toEqual(range(1, count));
});
