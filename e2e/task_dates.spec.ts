import type { App, Service } from "./app";
import { expect, test } from "./app";
import { fixedId } from "../service/core/data";
import type { Task } from "../src/records/tasks";

const [wangwu, lisi] = [fixedId("wangwu"), fixedId("lisi")];

/** Creates a task for both members that lasts a week from today. */
async function createTask(service: Service, task: Partial<Task>, parent_ids: string[] = []) {
  const send = await service.actAs("13800000001");
  const today = new Date().setHours(9, 0, 0, 0);
  const common = { type: "Task", admin_ids: [wangwu, lisi], begin_at: today, end_at: today + 6 * 86_400_000 };
  return send<Task>("POST /tasks/create", { task: { ...common, ...task }, parent_ids });
}

async function openChart(app: App, phone: string) {
  await app.signIn(phone);
  await app.press("今日待办");
  await app.press("全部任务");
  await app.field("子任务").click();
  await app.field("甘特图").click();
}

/**
 * Drags the progress with a finger, by a share of the bar, which is as wide as the chart. The bar of the next row is
 * right below and must not take the touch.
 */
async function drag({ page }: App, share: number) {
  const handle = (await page.getByTestId("progress-handle").first().boundingBox())!;
  const { width } = (await page.getByTestId("gantt-x").boundingBox())!;
  const [x, y] = [handle.x + handle.width / 2, handle.y + handle.height / 2];
  const device = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", offset?: number) =>
    device.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: offset === undefined ? [] : [{ x: x + offset * width, y }],
    });
  await touch("touchStart", 0);
  for (const part of [0.1, 0.4, 0.7, 1]) await touch("touchMove", part * share);
  await touch("touchEnd");
}

test("a dragged progress bar updates a colleague's chart, and a refused drag is undone", async ({
  app,
  colleague,
  service,
}) => {
  const parent = await createTask(service, { name: "春季发布会" });
  await createTask(service, { name: "布置会场" }, [parent.id]);
  await openChart(app, "13800000001");
  await openChart(colleague, "13800000002");
  await expect(colleague.text("春季发布会 0%")).toBeVisible();

  await drag(app, 0.5);
  await expect(colleague.text("春季发布会 50%")).toBeVisible();
  await expect(app.text("春季发布会 50%")).toBeVisible();

  const handle = app.page.getByTestId("progress-handle").first();
  const before = await handle.boundingBox();
  await service.dev("POST /rules", { path: "/tasks/*/modify", status: 500 });
  await drag(app, 0.25);
  await app.press("确定");
  expect(await handle.boundingBox()).toEqual(before);
  await expect(colleague.text("春季发布会 50%")).toBeVisible();
});

test("a calendar day lists its tasks and can add a new one", async ({ app, service }) => {
  // The second task of today: the demo company already has one.
  await createTask(service, { name: "预订机票" });
  await app.signIn();
  await app.press("今日待办");
  await app.press("日历");
  const now = new Date();
  const today = `${now.getMonth() + 1}月${now.getDate()}日`;
  await app.page.getByRole("button", { name: `${today}，2 项` }).click();
  await expect(app.text("预订机票").last()).toBeVisible();

  await app.press("新建");
  await app.type("名称", "预订酒店");
  await app.press("保存");
  await expect(app.text("预订酒店")).toBeVisible();
  await app.press("关闭");
  await expect(app.page.getByRole("button", { name: `${today}，3 项` })).toBeVisible();
});
