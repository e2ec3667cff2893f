import { desk, expect, test } from "./app";
import { fixedId } from "../service/core/data";

const wangwu = fixedId("wangwu");

test("late answers to an older search text are ignored, and opened results are suggested again", async ({
  app,
  service,
}) => {
  const colleague = await service.actAs("13800000002");
  for (const name of ["季节活动", "季度报表"])
    await colleague("POST /tasks/create", {
      task: { name, type: "Task", admin_ids: [wangwu] },
      parent_ids: [],
    });
  await app.signIn();
  await app.press("消息");
  await app.press("搜索名称");

  await service.dev("POST /rules", { path: "/enterprises/*/search/**", hold: "old", times: 4 });
  const firstRequest = app.page.waitForRequest(/tasks_members/);
  await app.type("搜索", "季");
  await firstRequest;
  await app.type("搜索", "季度");
  await expect(app.text("季度报表")).toBeVisible();
  const lateResponse = app.page.waitForResponse(/tasks_members/);
  await service.dev("POST /rules/old/release");
  await lateResponse;
  await expect(app.text("季节活动")).toBeHidden();

  await app.press("季度报表");
  await expect(app.field("搜索")).toBeHidden();
  await app.page.goBack();
  await app.press("取消");
  await app.press("搜索名称");
  await expect(app.text("季度报表")).toBeVisible();
});

test("a found message opens at its place in the channel, and going back returns to the results", async ({
  app,
  service,
}) => {
  const from = { channel_id: fixedId("welcome"), user_id: fixedId("lisi"), type: "custom_generic" };
  for (let n = 1; n <= 120; n++)
    await service.dev("POST /posts", { ...from, message: n % 3 ? `第${n}条` : `第${n}条，关于搬家` });
  // As if the user never stopped scrolling: the list must keep loading although the browser is never idle.
  await app.page.addInitScript(() => (window.requestIdleCallback = () => 1));
  await app.signIn();
  await app.press("消息");
  await app.press("搜索名称");
  await app.type("搜索", "搬家");
  await app.press("40条匹配信息");
  await expect(app.text('"熟悉新系统"的沟通记录')).toBeVisible();

  // This row is drawn ahead, below the visible area.
  await expect(app.text("第63条，关于搬家")).toBeVisible();

  const first = app.text("第3条，关于搬家");
  await app.page.mouse.move(200, 500);
  await app.scrollTo(first);
  await first.click({ force: true });
  await expect(app.text("第4条")).toBeInViewport();
  await expect(first).toBeInViewport();

  await app.page.goBack();
  await expect(first).toBeVisible();
  await app.page.goBack();
  await expect(app.text("40条匹配信息")).toBeVisible();
});

test("a task deleted since it was opened shows an error and is no longer suggested", async ({
  app,
  service,
}) => {
  const colleague = await service.actAs("13800000002");
  const task = { name: "搬办公室", participant_ids: [fixedId("wangwu")] };
  const { id } = await colleague<{ id: string }>("POST /tasks/create", { task, parent_ids: [] });
  await app.signIn();
  await app.press("消息");
  await app.press("搜索名称");
  await app.type("搜索", "搬办");
  await app.press("搬办公室");
  await expect(app.field("消息")).toBeVisible();
  await app.field("返回").click();
  await app.type("搜索", "");
  // A screen that is still closing would react to the deletion and remove the task from the suggestions.
  await expect(app.page.getByRole("textbox", { name: "消息" })).toHaveCount(0);
  await colleague(`DELETE /tasks/${id}`);
  await app.press("搬办公室");
  await expect(app.text("任务已被删除，或您无权查看")).toBeVisible();
  await expect(app.field("消息")).toBeHidden();
  await app.field("返回").click();
  await expect(app.text("暂无猜你想要")).toBeVisible();
});

test.describe("at a desk", () => {
  test.use(desk);

  test("a click into a search bar or on its clear button lets the user type", async ({ app, page }) => {
    await app.signIn();
    await app.press("任务");
    const field = app.field("搜索名称");
    // The magnifier is at the left end of the bar.
    await field.locator("..").click({ position: { x: 20, y: 3 } });
    await page.keyboard.type("旧");
    await page.keyboard.press("Tab");
    await app.field("清除").click();
    await page.keyboard.type("新");
    await expect(field).toHaveValue("新");
  });
});
