import { expect, test } from "./app";
import { fixedId } from "../service/core/data";
import type { Task } from "../src/records/tasks";

test.use({ seed: "demo" });

const DAY = 24 * 3600_000;

test("a template creates its tasks at the chosen time, without members who have left", async ({
  app,
  service,
}) => {
  // Reminders would open over the screens.
  await service.dev("POST /rules", { path: "/notices/sendings/**", body: [], times: 9 });
  await app.signIn();
  await app.field("新建").click();
  await app.field("从模板创建").click();

  // In a wide window the app is a column in the middle, and both cards of a row have to fit into it.
  await app.page.setViewportSize({ width: 1280, height: 844 });
  await expect(app.text("交付流程 02")).toBeInViewport({ ratio: 1 });
  await app.page.setViewportSize({ width: 390, height: 844 });

  await app.field("搜索名称").fill("重点");
  await app.press("重点客户交付");
  await app.press("使用模板");
  await app.type("名称", "新客户交付");

  await app.press("开始时间");
  const begin = new Date().setHours(11, 0, 0, 0) + DAY;
  await app.press("11时");
  await app.press("确定");
  await app.press("调整");
  await app.press("确定");
  await expect(app.text("新客户交付").first()).toBeVisible();

  const colleague = await service.actAs("13800000002");
  const list = { start: 0, count: 9, term: "新客户交付" };
  const [root] = await colleague<Task[]>(`POST /enterprises/${fixedId("shilikeji")}/tasks/list`, list);
  const tree = await colleague<Task>(`GET /tasks/${root!.id}/tree`);
  const [wangwu, lisi] = [fixedId("wangwu"), fixedId("lisi")];
  expect(tree.begin_at).toBe(begin);
  expect(tree.children).toMatchObject([
    { name: "现场调研", begin_at: begin, admin_ids: [wangwu], participant_ids: [lisi] },
    { name: "部署与验收", begin_at: begin + 3 * DAY },
  ]);
});
