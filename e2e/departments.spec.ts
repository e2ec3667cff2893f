import type { App } from "./app";
import { expect, test } from "./app";

const task = "welcomexxxxxxxxxxxxxxxxxxx";

async function openTeam(app: App) {
  await app.press("我");
  await app.press("团队");
}

/** Ticks 李四 in the list for a change of several people. */
async function pickColleague(app: App, change: string) {
  await app.press("批量操作");
  await app.press(change);
  await expect(app.text(/（0）$/)).toBeVisible();
  await app.press("李四");
}

test("a colleague can be moved to a new department and dismissed, with a successor for the tasks", async ({
  app,
  colleague,
  service,
}) => {
  await colleague.signIn("13800000002");
  await app.signIn();
  await openTeam(app);

  await app.press("添加子部门");
  await app.type("部门名称", "新业务部");
  await app.press("保存");
  await expect(app.text("添加成功")).toBeVisible();
  await app.press("确定");
  await expect(app.text("新业务部")).toHaveCount(1);

  await app.field("更多").click();
  await app.press("修改部门/员工");
  await pickColleague(app, "批量移动成员");
  await app.press("移动（1）");
  await service.dev("POST /rules", { method: "POST", path: "/departments/members/**", status: 500 });
  await app.press("新业务部");
  await expect(app.text("成员移动失败")).toBeVisible();
  await app.press("确定");
  await app.press("新业务部");
  await expect(app.text("成员移动成功")).toBeVisible();
  await app.press("确定");
  await expect(app.text("李四")).toHaveCount(0);
  await app.press("取消");

  await app.press("新业务部");
  await app.press("修改部门/员工");
  await pickColleague(app, "批量离职成员");
  await app.press("离职成员（1）");
  await app.press("请选择接手人");
  await app.press("部门");
  await app.press("韩梅梅");
  await expect(app.text("韩梅梅")).toBeVisible();
  await app.press("确定");
  await expect(app.text("离职员工成功")).toBeVisible();
  await app.press("确定");
  await expect(app.text("暂无成员")).toBeVisible();

  const admin = await service.actAs("13800000001");
  const [updatedTask] = await admin<{ participant_ids: string[] }[]>("POST /tasks", [task]);
  expect(updatedTask!.participant_ids.map((id) => id.replace(/x+$/, "")).sort()).toEqual([
    "hanmeimei",
    "lilei",
  ]);
  await expect(colleague.text("我")).toHaveCount(0);
});
