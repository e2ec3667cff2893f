import type { App } from "./app";
import { expect, test } from "./app";

const enterprise_id = "shilikeji".padEnd(26, "x");

const periodOf = (year: number) => ({
  begin_at: new Date(year, 0, 1).getTime(),
  end_at: new Date(year + 1, 0, 1).getTime() - 1,
});

/** Waits until the result message is gone. To press what it covers, Playwright would scroll to another page. */
async function waitForResultToClose(app: App) {
  await expect(app.text("修改成功")).toBeVisible();
  await expect(app.text("修改成功")).toBeHidden();
}

async function enterName(app: App, text: string) {
  await app.type("目标名称", text);
  await app.field("目标名称").click();
  await expect(app.field("目标名称")).toBeFocused();
  await app.page.keyboard.press("Enter");
  await expect(app.text(text)).toBeVisible();
}

/** Opens the bar of an objective in the tree and presses one of its buttons. */
async function operate(app: App, objective: string, operation: string) {
  await app.press(objective);
  await app.press(operation);
}

test("a colleague sees objectives as they are created, updated and deleted", async ({
  app,
  colleague,
  service,
}) => {
  await app.signIn();
  await app.press("目标");
  await app.press("新建目标");
  await app.field("新建目标").click();
  await enterName(app, "全年营收");

  const self = await service.actAs("13800000001");
  const year = new Date().getFullYear();
  const [root] = await self<{ id: string }[]>(
    `GET /enterprises/${enterprise_id}/objectives/tree/0/${new Date(year + 1, 0, 1).getTime()}`,
  );
  await self(`POST /channels/${root!.id}/members`, ["lisi".padEnd(26, "x")]);
  await self(`PUT /objectives/${root!.id}/plan_amount`, { plan_amount: 100 });
  await colleague.signIn("13800000002");
  await colleague.press("目标");
  await expect(colleague.field("全年营收 0%")).toBeVisible();

  await operate(app, "全年营收", "子目标");
  await enterName(app, "华东营收");
  await expect(colleague.text("华东营收")).toBeVisible();
  await self("POST /objectives", {
    objective: { name: "华北营收", enterprise_id, ...periodOf(year) },
    admin_member_id: "wangwu".padEnd(26, "x"),
    parent_ids: [root!.id],
    previous_id: "",
  });
  const getLeft = async (text: string) => (await app.text(text).boundingBox())?.x ?? 0;
  await expect(app.text("华北营收")).toBeVisible();
  expect(await getLeft("华北营收")).toBeLessThan(await getLeft("华东营收"));

  await operate(app, "华东营收", "重命名");
  await enterName(app, "华东区营收");
  await expect(colleague.text("华东区营收")).toBeVisible();

  await operate(app, "华东区营收", "详情");
  await app.type("目标值", "80");
  await app.page.keyboard.press("Tab");
  await waitForResultToClose(app);
  await app.press("截止时间");
  await app.press("6月");
  await app.press("确定");
  await expect(app.text(`${year}-06`)).toBeVisible();
  await waitForResultToClose(app);
  await app.press(app.field("更新当前值"));
  await app.page.keyboard.press("Escape");
  for (const added of ["25", "15"]) {
    await app.press(app.field("更新当前值"));
    await app.page.getByPlaceholder("请填写增加数量").fill(added);
    await app.press("确定");
    await waitForResultToClose(app);
  }
  await expect(app.field("当前值")).toHaveValue("40");
  await expect(colleague.field("华东区营收 50%")).toBeVisible();
  await expect(colleague.field("全年营收 40%")).toBeVisible();

  await app.field("返回").click();
  await operate(app, "华东区营收", "删除");
  await app.press("确定");
  await expect(app.text("华东区营收")).toBeHidden();
  await expect(colleague.text("华东区营收")).toBeHidden();
  await expect(colleague.field("全年营收 0%")).toBeVisible();
});

test("a year that fails to load can be loaded again", async ({ app, service }) => {
  await service.dev("POST /rules", { path: "/enterprises/*/objectives/exist", status: 500, times: 100 });
  await app.signIn();
  await app.press("目标");
  await expect(app.text("加载失败")).toBeVisible();
  await service.dev("DELETE /rules");
  await app.press("重试");
  await expect(app.text("你还没有创建目标")).toBeVisible();
});

test("the name typed for a new objective survives scrolling, tree changes and reminders", async ({
  app,
  service,
}) => {
  const self = await service.actAs("13800000001");
  const make = (name: string, ...parent_ids: string[]) =>
    self<{ id: string }>("POST /objectives", {
      objective: { name, enterprise_id, ...periodOf(new Date().getFullYear()) },
      admin_member_id: "wangwu".padEnd(26, "x"),
      parent_ids,
    });
  const { id } = await make("全年营收");
  const profit = await make("全年利润");
  for (const region of ["华西", "西南", "西北", "东北", "华东"]) {
    await make(`${region}营收`, id);
    await make(`${region}利润`, profit.id);
  }
  await app.signIn();
  await app.press("目标");
  await operate(app, "全年营收", "子目标");
  await expect(app.field("目标名称")).toBeFocused();
  await app.page.keyboard.type("华南营收");
  await expect(app.field("目标名称")).toBeInViewport();
  await app.text("华东营收").hover();
  for (const distance of [2000, -1000]) {
    await app.page.mouse.wheel(distance, 0);
    await expect(app.text("华东营收")).toHaveCount(distance > 0 ? 0 : 1);
  }
  await make("华北营收", id);
  await expect(app.text("华北营收")).toBeVisible();
  await expect(app.field("目标名称")).toHaveValue("华南营收");

  const reminder = { name: "例会", next_at: Date.now() + 60_000, repeat_rule: { type: "" } };
  const receivers = [{ range_type: "staff", range_id: "wangwu".padEnd(26, "x") }];
  const notice = await self<{ id: number }>("POST /notices", { ...reminder, channel_id: id, receivers });
  await service.dev(`POST /notices/${notice.id}/due`);
  await app.press("完成");
  await expect(app.field("目标名称")).toBeFocused();
  await expect(app.field("目标名称")).toHaveValue("华南营收");
});

test.describe("in a time zone west of the company's", () => {
  test.use({ timezoneId: "America/Los_Angeles" });

  test("a year still shows its own objectives", async ({ app, service }) => {
    const self = await service.actAs("13800000001");
    await app.signIn();
    const year = await app.page.evaluate(() => new Date().getFullYear());
    const make = (name: string) =>
      self("POST /objectives", {
        objective: { name, enterprise_id, ...periodOf(year) },
        admin_member_id: "wangwu".padEnd(26, "x"),
        parent_ids: [],
      });
    await make("全年营收");
    await app.press("目标");
    await expect(app.text("全年营收")).toBeVisible();
    await make("全年利润");
    await operate(app, "全年利润", "详情");
    await expect(app.text(`${year}-01`)).toBeVisible();
  });
});
