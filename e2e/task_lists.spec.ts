import type { App, Service } from "./app";
import { expect, test } from "./app";
import { fixedId } from "../service/core/data";
import type { Task } from "../src/records/tasks";

const [wangwu, lisi] = [fixedId("wangwu"), fixedId("lisi")];

/** Sends requests as the colleague who shares all tasks with the user. */
async function actAsColleague(service: Service) {
  const send = await service.actAs("13800000002");
  const create = (name: string, admin_ids: string[], values?: Partial<Task>) =>
    send<Task>("POST /tasks/create", {
      task: { name, type: "Task", admin_ids, participant_ids: [wangwu], ...values },
      parent_ids: [],
    });
  return { send, create };
}

/** Switches to another list in the drawer, which opens by a press on the name of the current list. */
async function switchList(app: App, from: string, to: string) {
  await app.press(from);
  await app.press(to);
}

/** Swipes a row. A swipe to the right reveals the action at its left end. */
async function swipe(app: App, name: string, to: "left" | "right") {
  const { y } = (await app.text(name).boundingBox())!;
  const { mouse } = app.page;
  const path = to === "left" ? [360, 200, 30] : [30, 200, 360];
  await mouse.move(path[0]!, y);
  await mouse.down();
  for (const x of path.slice(1)) await mouse.move(x, y);
  await mouse.up();
}

test("a task list can be searched, filtered and swiped, and follows a colleague's changes", async ({
  app,
  service,
}) => {
  const { send, create } = await actAsColleague(service);
  const report = await create("写季度报表", [lisi]);
  await create("核对季度报表", [wangwu]);
  await create("打扫茶水间", [wangwu]);

  await app.signIn();
  await switchList(app, "今日待办", "全部任务");
  await expect(app.text("写季度报表")).toBeVisible();
  await app.type("搜索名称", "报表");
  await expect(app.text("打扫茶水间")).toBeHidden();
  await expect(app.text("写季度报表")).toBeVisible();
  await app.press("全部");
  await app.press("我负责的");
  await expect(app.text("写季度报表")).toBeHidden();

  await swipe(app, "核对季度报表", "left");
  await expect(app.text("完成")).toBeHidden();
  await app.press("关注");
  await expect(app.text("详情")).toBeHidden();
  await swipe(app, "核对季度报表", "right");
  await app.press("完成");
  await app.press("确定");
  await expect(app.text("已完成")).toBeVisible();

  await switchList(app, "全部任务", "进行中");
  await expect(app.text("暂无数据")).toBeVisible();
  await send(`POST /tasks/${report.id}/modify`, { status_ex: "进行中" });
  await expect(app.text("写季度报表")).toBeVisible();
  await send(`POST /tasks/${report.id}/modify`, { status_ex: "未开始" });
  await expect(app.text("写季度报表")).toBeHidden();
});

test("a row that disappears during a swipe leaves no other row open", async ({ app, service }) => {
  const { send, create } = await actAsColleague(service);
  const running = { status: "InProgress", status_ex: "进行中" } as const;
  // More tasks than the list draws: when one leaves, its row is reused for the task that comes into reach.
  for (let i = 1; i <= 40; i++) await create(`盘点${i}号仓库`, [lisi], running);
  const swipedTask = await create("核对总账", [lisi], running);
  await app.signIn();
  await switchList(app, "今日待办", "进行中");

  const { mouse } = app.page;
  const { y } = (await app.text(swipedTask.name).boundingBox())!;
  // This also waits until the drawer has closed.
  await app.text(swipedTask.name).hover();
  await mouse.down();
  await mouse.move(90, y, { steps: 5 });
  await expect(app.text("详情")).toBeVisible();
  await send(`POST /tasks/${swipedTask.id}/modify`, { status_ex: "未开始" });
  await expect(app.text(swipedTask.name)).toBeHidden();
  await mouse.move(10, y, { steps: 5 });
  await mouse.up();
  await expect(app.text("详情")).toBeHidden();
});
