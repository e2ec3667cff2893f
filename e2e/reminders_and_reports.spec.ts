import type { App } from "./app";
import { expect, test } from "./app";
import { fixedId } from "../service/core/data";
import type { Notice } from "../src/records/notices";

const task = fixedId("welcome");

async function openFromTask(app: App, entry: string) {
  await app.press("消息");
  await app.press("熟悉新系统");
  await app.field("更多").click();
  await app.press(entry);
}

test("a colleague puts a reminder off, finishes it the next time, and finds it among the finished ones", async ({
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

test("a report names a colleague, who reads it where it arrives", async ({ app, colleague, service }) => {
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

  // It stays in the list of those unread until one leaves it.
  await expect(colleague.text("已读")).toBeVisible();
  await expect(colleague.text("请核对附件 @李四")).toBeVisible();
  const asColleague = await service.actAs("13800000002");
  expect(await asColleague(`GET /enterprises/${fixedId("shilikeji")}/reports/unread/count`)).toBe(0);
});
