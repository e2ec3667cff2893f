import type { App } from "./app";
import { expect, test } from "./app";
import { fixedId } from "../service/core/data";
import type { Task } from "../src/records/tasks";

const [wangwu, lisi] = [fixedId("wangwu"), fixedId("lisi")];
const taskId = fixedId("welcome");

/** Switches to another view in the drawer, which opens by a press on the name of the current view. */
const switchView = async (app: App, from: string, to: string) => {
  await app.press(from);
  await app.press(to);
};

test("a manager sees the team's tasks and how full each day is", async ({ app, service }) => {
  // The cell of the first working day of this month is in view.
  const day = new Date(new Date().setHours(0, 0, 0, 0));
  day.setDate(1);
  while (day.getDay() % 6 === 0) day.setDate(day.getDate() + 1);
  const colleague = await service.actAs("13800000002");
  const task = await colleague<Task>("POST /tasks/create", {
    task: {
      name: "月初盘点",
      type: "Task",
      admin_ids: [lisi],
      participant_ids: [wangwu],
      begin_at: day.getTime() + 9 * 3600_000,
      end_at: day.getTime() + 18 * 3600_000,
    },
    parent_ids: [],
  });
  await colleague(`POST /channels/${task.id}/work_hours`, [
    { user_id: lisi, est_work_hours: 3, work_hours: 3 },
  ]);

  await app.signIn();
  await switchView(app, "今日待办", "团队总览");
  await app.field("筛选").click();
  await app.page.getByText(/^\d{4}.* - /).click();
  await app.press("本月");
  const lastDay = new Date(day.getFullYear(), day.getMonth() + 1, 0).getDate();
  await expect(app.text(new RegExp(` - .*/${lastDay}$`))).toBeVisible();
  await app.press("确定");
  await expect(app.text("月初盘点")).toBeVisible();
  await app.press("已完成数量");
  await expect(app.text("暂无数据")).toBeVisible();

  // No event reports changes of these numbers, so they are loaded again when the user returns.
  await app.press("我");
  await colleague(`PUT /tasks/${task.id}/finish`);
  await app.press("任务");
  await expect(app.text("月初盘点")).toBeVisible();

  // In a wide window the app is a column in the middle.
  await app.page.setViewportSize({ width: 1280, height: 844 });
  await switchView(app, "团队总览", "人力视图");
  // The member's row moves until the chart above it has been drawn.
  const getBounds = async () => JSON.stringify(await app.text("李四").boundingBox());
  let last = "";
  await expect.poll(async () => last === (last = await getBounds()), { intervals: [500] }).toBe(true);
  const name = (await app.text("李四").boundingBox())!;
  const cell = [360 + 16 + 60 + (day.getDate() - 1) * 26 + 8, name.y + name.height / 2] as const;
  await app.page.mouse.click(...cell);
  await expect(app.text("空余工时：5，已占用工时：3")).toBeInViewport({ ratio: 1 });
  await expect(app.text("月初盘点: 3小时")).toBeVisible();
  // The second time, they open before the click that browsers send after a touch.
  const close = () => app.press(app.field("关闭"), { position: { x: 5, y: 5 } });
  await close();
  // Waits until nothing covers the row any more.
  await app.text("李四").click({ trial: true });
  await app.page.touchscreen.tap(...cell);
  await close();
});

test("a user without a team sees an empty overview and a task's statistics", async ({ app, service }) => {
  const enterprise_id = fixedId("shilikeji");
  await service.dev("PUT /roles", {
    enterprise_id,
    user_id: lisi,
    tokens: ["task-overview-team-data-tasks"],
  });
  const member = await service.actAs("13800000002");
  await member("POST /tasks/create", {
    task: { name: "认识同事", type: "Task", admin_ids: [lisi] },
    parent_ids: [taskId],
  });
  await member(`POST /channels/${taskId}/work_hours`, [{ user_id: lisi, est_work_hours: 8, work_hours: 6 }]);
  await app.signIn("13800000002");
  await switchView(app, "今日待办", "团队总览");
  await expect(app.text("暂无数据")).toBeVisible();
  await switchView(app, "团队总览", "人力视图");
  await expect(app.text("暂无资源")).toBeVisible();

  await switchView(app, "人力视图", "全部任务");
  // Tasks that failed to load must not be counted as unfinished.
  await service.dev("POST /rules", { path: "/tasks/*/tree", status: 500, times: 100 });
  await app.field("子任务").first().click();
  await app.field("统计").click();
  await expect(app.text("加载失败")).toBeVisible();
  await service.dev("DELETE /rules");
  // The app requests the tasks again by itself.
  await expect(app.text("任务总量")).toBeVisible();
  await expect(app.text("2个")).toBeVisible();
  await app.text("各成员实际总工时消耗图").scrollIntoViewIfNeeded();
  await expect(app.text("李四")).toBeVisible();
});

test("the team's tasks keep their place when others have been deleted above them", async ({
  app,
  service,
}) => {
  const colleague = await service.actAs("13800000002");
  const tasks: Task[] = [];
  for (let i = 10; i < 60; i++) {
    const people = { admin_ids: [lisi], participant_ids: [wangwu] };
    const task = { name: `盘点${i}`, type: "Task", ...people, begin_at: Date.now() };
    tasks.push(await colleague("POST /tasks/create", { task, parent_ids: [] }));
  }
  await app.signIn();
  await switchView(app, "今日待办", "团队总览");
  // As on phones and in Safari, the browser does not correct the position by itself.
  await app.page.addStyleTag({ content: "* { overflow-anchor: none !important }" });
  await app.text("盘点12").hover();
  await app.scrollTo(app.text("盘点50"));
  const getTop = async () => Math.round((await app.text("盘点50").boundingBox())?.y ?? -1);
  let top = -1;
  await expect.poll(async () => top === (top = await getTop()), { intervals: [500] }).toBe(true);
  await app.press("我");
  for (const { id } of tasks.slice(2, 5)) await colleague(`DELETE /tasks/${id}`);
  await app.press("任务");
  await expect(app.page.getByRole("tab").filter({ hasText: "总数48" })).toBeVisible();
  await expect.poll(getTop).toBe(top);
});
