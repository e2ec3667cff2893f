import type { App, Service } from "./app";
import { desk, expect, test } from "./app";
import { fixedId } from "../service/core/data";
import type { Notice } from "../src/records/notices";

const task = fixedId("welcome");

async function openFromTask(app: App, entry: string) {
  await app.press("消息");
  await app.press("熟悉新系统");
  await app.field("更多").click();
  await app.press(entry);
}

/** Creates a reminder that opens for the administrator when the test triggers it. */
async function createReminder(service: Service) {
  const self = await service.actAs("13800000001");
  const { id: own } = await self<{ id: string }>("GET /users");
  const receivers = [{ range_type: "staff", range_id: own }];
  const reminder = { channel_id: task, name: "开例会", next_at: Date.now() + 3_600_000, receivers };
  const { id } = await self<Notice>("POST /notices", reminder);
  return { self, triggerReminder: () => service.dev(`POST /notices/${id}/due`) };
}

test("a reminder can be postponed, completed and found among the completed ones", async ({
  app,
  colleague,
  service,
}) => {
  await app.signIn();
  await openFromTask(app, "提醒");
  await app.press("新增提醒");
  await app.type("提醒内容", "带上合同原件");
  await app.text("王五").locator("xpath=ancestor::*[.//*[text()='被提醒人']][1]").click();
  await app.press("部门");
  await app.press("李四");
  await app.press("确定(2)");
  await app.press("不重复");
  await app.page.getByRole("switch").click();
  await app.press("每月");
  await app.press("保存");
  await expect(app.text("每月，1日，6时，0分")).toBeVisible();
  await app.press("保存");
  await expect(app.text("带上合同原件")).toBeVisible();

  await colleague.signIn("13800000002");
  const asColleague = await service.actAs("13800000002");
  const [notice] = await asColleague<Notice[]>(`GET /channels/${task}/notices/0/before/5`);
  await service.dev(`POST /notices/${notice!.id}/due`);
  await colleague.press("稍后提醒");
  await colleague.press("5分钟后提醒");
  await expect(colleague.text("稍后提醒")).toBeHidden();

  await service.dev(`POST /notices/${notice!.id}/due`);
  await colleague.press("完成");
  await expect(colleague.text("稍后提醒")).toBeHidden();
  await openFromTask(colleague, "提醒");
  await expect(colleague.text("1 项已完成")).toBeVisible();
});

test("the mouse wheel reaches the last months of a yearly reminder", async ({ app }) => {
  await app.signIn();
  await openFromTask(app, "提醒");
  await app.press("新增提醒");
  await app.press("不重复");
  await app.page.getByRole("switch").click();
  await app.press("每年");
  await app.text("1月").hover();
  await app.page.mouse.wheel(0, 1000);
  await expect(app.text("12月")).toBeInViewport();
});

test("a reminder stays above all other screens until it is answered or becomes obsolete", async ({
  app,
  service,
}) => {
  await app.signIn();
  const { self, triggerReminder } = await createReminder(service);

  await app.press("我");
  await app.press("编辑资料");
  await app.press("花名");
  await app.type("花名", "小五");
  await service.dev("POST /rules", { method: "PUT", path: "/enterprises/*/staffs/**", hold: "editor" });
  await app.press("保存");
  await triggerReminder();
  await expect(app.text("稍后提醒")).toBeVisible();
  await service.dev("POST /rules/editor/release");
  await expect(app.page.getByText("保存", { exact: true })).toHaveCount(0);
  await expect(app.text("稍后提醒")).toBeVisible();
  await service.dev("POST /rules", { event: "deal_notice_sendings", delay_ms: 60_000 });
  await app.press("完成");
  await expect(app.text("花名")).toBeVisible();

  await service.dev("POST /rules", { path: "/notices/sendings/**", status: 403 });
  await triggerReminder();
  await app.press("完成");
  await app.press("确定");
  await expect(app.text("花名")).toBeVisible();

  await triggerReminder();
  await expect(app.text("稍后提醒")).toBeVisible();
  await self(`DELETE /tasks/${task}`);
  await expect(app.text("花名")).toBeVisible();
  await app.page.reload();
  await app.press("我");
  await expect(app.text("编辑资料")).toBeVisible();
});

test("a half-written checklist item survives a reminder and a switch to another window", async ({
  app,
  service,
}) => {
  const { triggerReminder } = await createReminder(service);
  await app.signIn();
  await openFromTask(app, "清单");
  const { keyboard } = app.page;
  await app.field("添加清单").click();
  await keyboard.type("预订");
  await triggerReminder();
  await app.press("完成");
  await expect(app.field("添加清单")).toBeFocused();

  await keyboard.type("三楼");
  const browser = await app.page.context().newCDPSession(app.page);
  const setFocused = (enabled: boolean) => browser.send("Emulation.setFocusEmulationEnabled", { enabled });
  const other = await app.page.context().newPage();
  await setFocused(false);
  await expect.poll(() => app.page.evaluate(() => document.hasFocus())).toBe(false);
  await other.close();
  await setFocused(true);
  await keyboard.type("会议室");
  await keyboard.press("Enter");
  await app.press("预订三楼会议室");
  await keyboard.type("和投影");
  await keyboard.press("Enter");
  await expect(app.text("预订三楼会议室和投影")).toBeVisible();
});

test("after a reminder, the pressed field gets the text while the browser is busy", async ({
  app,
  service,
}) => {
  const { self, triggerReminder } = await createReminder(service);
  await self(`POST /channels/${task}/steps`, { content: "预订会议室" });
  await app.signIn();
  await openFromTask(app, "清单");
  const { keyboard, mouse } = app.page;
  await app.field("添加清单").click();
  await keyboard.type("邀请客户");
  const { x, y } = (await app.text("预订会议室").boundingBox())!;
  await triggerReminder();
  await expect(app.text("稍后提醒")).toBeVisible();
  await app.delayTimers(1000);
  await app.press("完成");
  await expect(app.text("稍后提醒")).toBeHidden();
  // For 300 ms after a dialog has closed, the app ignores presses.
  await app.page.waitForTimeout(350);
  await mouse.click(x + 5, y + 5);
  await keyboard.type("和投影", { delay: 400 });
  await keyboard.press("Enter");
  await expect(app.text("预订会议室和投影")).toBeVisible();
  await expect(app.text("邀请客户")).toBeVisible();
});

test.describe("at a desk", () => {
  test.use(desk);

  test("a new report opens with the hours of the task and the cursor behind them", async ({
    app,
    service,
  }) => {
    const path = `/channels/${task}/work_hours/summary`;
    await service.dev("POST /rules", { path, delay_ms: 500, body: { est_work_hours: 12 } });
    await app.signIn();
    await openFromTask(app, "进展汇报");
    await app.press("新建进展汇报");
    await expect(app.field("进展及汇报")).toBeFocused();
    await app.page.keyboard.type("已完成");
    await expect(app.field("进展及汇报")).toHaveValue(/预计工时: 12小时[^]*已完成$/);
  });
});

test("a report reaches the colleague it mentions and is marked read", async ({ app, colleague, service }) => {
  await colleague.signIn("13800000002");
  await colleague.press("今日待办");
  await colleague.press("进展汇报");
  await colleague.press("全部");
  await colleague.press("未读");
  await expect(colleague.text("暂无进展汇报")).toBeVisible();

  await app.signIn();
  await openFromTask(app, "进展汇报");
  await app.press("新建进展汇报");
  await app.type("求助", "请核对附件 @");
  await app.press("李四");
  await app.press("确定(1)");
  await expect(app.field("求助")).toHaveValue("请核对附件 @李四 ");

  await service.dev("POST /rules", { method: "POST", path: `/channels/${task}/reports`, status: 500 });
  await app.press("保存");
  await expect(app.text("请稍后重试")).toBeVisible();
  await app.press("保存");
  await expect(app.text("请核对附件 @李四")).toBeVisible();

  // The report stays in the list of unread reports until the user leaves the list.
  await expect(colleague.text("已读")).toBeVisible();
  await expect(colleague.text("请核对附件 @李四")).toBeVisible();
  const asColleague = await service.actAs("13800000002");
  expect(await asColleague(`GET /enterprises/${fixedId("shilikeji")}/reports/unread/count`)).toBe(0);
});
