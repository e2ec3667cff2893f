import type { App } from "./app";
import { desk, expect, test } from "./app";
import { fixedId } from "../service/core/data";

async function openDetail(app: App, task: string) {
  await app.press("消息");
  await app.press(task);
  await app.field("更多").click();
  await app.press("详情");
}

const option = (app: App, name: string) => app.page.getByRole("radio", { name });

test("a new task reaches the responsible colleague, whose changes come back", async ({
  app,
  colleague,
  service,
}) => {
  // Pickers list the most recently added members first.
  const me = await service.actAs("13800000001");
  await me(`POST /channels/${fixedId("welcome")}/members`, [fixedId("fengsi")]);
  await app.signIn();
  await colleague.signIn("13800000008");
  await app.field("新建").click();
  await app.field("新建项目/任务").click();
  await app.type("名称", "准备培训材料");
  await app.press("更多");
  await app.press("上级");
  await app.press("熟悉新系统");
  await app.press("负责人");
  await app.press("冯四");
  await app.press("参与人");
  await app.press("上级参与人");
  await app.press(app.text(/^确定/));
  await app.press("保存");

  await openDetail(colleague, "准备培训材料");
  await expect(colleague.text("熟悉新系统")).toBeVisible();
  await colleague.press("状态");
  await option(colleague, "进行中").click();
  // Playwright would scroll the task to its messages to reach what the closing popup still covers.
  await expect(option(colleague, "进行中")).toHaveCount(0);
  await colleague.press("描述");
  await colleague.type("描述", "附上演示账号");
  await colleague.press("保存");
  await openDetail(app, "准备培训材料");
  await expect(app.text("进行中")).toBeVisible();
  await expect(app.text("附上演示账号")).toBeVisible();
});

test("a field keeps its old value when a change fails offline", async ({ app, page }) => {
  await app.signIn();
  await openDetail(app, "熟悉新系统");
  await expect(app.text("未开始")).toBeVisible();
  await app.press("状态");
  await expect(option(app, "进行中")).toBeVisible();
  await page.context().setOffline(true);
  await option(app, "进行中").click();
  await expect(app.text("修改状态失败!, 请稍后重试")).toBeVisible();
  await expect(app.text("未开始")).toBeVisible();
  await app.type("进度", "40");
  // The result message still covers the page and would receive a press.
  await page.keyboard.press("Tab");
  await expect(app.text("修改进度失败!, 请稍后重试")).toBeVisible();
  await expect(app.field("进度")).toHaveValue("0");
});

test("a number is typed in full while the browser is busy", async ({ app, page }) => {
  await app.signIn();
  await openDetail(app, "熟悉新系统");
  await expect(app.field("进度")).toHaveValue("0");
  await app.delayTimers();
  await app.field("进度").focus();
  await page.keyboard.type("45", { delay: 500 });
  await expect(app.field("进度")).toHaveValue("45");
});

test("a new task that fails to send stays in its form and is created once", async ({ app, page }) => {
  await app.signIn();
  await app.field("新建").click();
  await app.field("新建项目/任务").click();
  await app.type("名称", "路上想到的");
  await page.context().setOffline(true);
  await app.press("保存");
  await expect(app.text("任务创建失败")).toBeVisible();
  await app.press("确定");
  await expect(app.field("名称")).toHaveValue("路上想到的");
  await page.context().setOffline(false);
  await app.press("保存");
  await app.press("消息");
  await expect(app.text("路上想到的")).toHaveCount(1);
});

test("a unit that the search does not find can be created, even with another selected", async ({ app }) => {
  await app.signIn();
  await openDetail(app, "熟悉新系统");
  await app.press(app.page.getByRole("button", { name: "单位" }));
  const search = async (unit: string) => {
    await app.press(app.text(/^请搜索单位/));
    await app.page.getByPlaceholder(/^请搜索单位/).fill(unit);
  };
  await search("个");
  await app.press("新增");
  await search("个");
  await option(app, "个").click();
  await app.page.getByPlaceholder(/^请搜索单位/).fill("小组");
  await app.press("新增");
  await expect(option(app, "小组")).toBeChecked();
  await app.press("确定");
  await expect(app.text("小组")).toHaveCount(2);
});

test.describe("at a desk", () => {
  test.use(desk);

  test("a new task accepts its name at once, and Enter saves a changed one", async ({ app, page }) => {
    await app.signIn();
    await app.field("新建").click();
    await app.field("新建项目/任务").click();
    await expect(app.field("名称")).toBeFocused();
    // The browser has not scrolled the page to the field.
    expect(await page.evaluate(() => window.scrollY)).toBe(0);
    await page.keyboard.type("整理意见");
    await app.press("保存");
    await openDetail(app, "整理意见");
    await app.press("名称");
    await page.keyboard.type("和建议");
    await page.keyboard.press("Enter");
    await expect(app.text("整理意见和建议").first()).toBeVisible();
  });
});
