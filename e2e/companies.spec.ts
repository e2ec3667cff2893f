import { expect, test } from "./app";
import { data } from "../service/core/data";
import { photo } from "../service/core/pictures";

test("a user founds a company, invites colleagues and switches back to the first one", async ({
  app,
  colleague,
  service,
}) => {
  await app.signIn();
  await app.press("我");
  await app.press("我的公司");
  await app.press("创建新公司");
  await app.type("公司全称", "示例科技有限公司");
  await expect(app.text("公司名已存在，请更换其他名称")).toBeVisible();
  await app.type("公司全称", "王五的木工坊");
  await app.type("公司简称", "木工坊");
  await app.press("公司图标");
  const chooser = app.page.waitForEvent("filechooser");
  await app.press("从手机相册选择");
  await (await chooser).setFiles({ name: "图标.png", mimeType: "image/png", buffer: photo(1, 80, 60) });
  // Keeps the transparency, unlike JPEG.
  await expect.poll(() => [...data.media.values()].at(-1)!.mime_type).toBe("image/png");
  // The company is created, but the response is lost.
  await app.page.route("**/api/v1/enterprises", async (route) => {
    if (route.request().method() !== "POST") return route.fallback();
    await route.fetch();
    await route.abort();
  });
  await app.press("保存");
  await expect(app.text("编辑资料")).toBeVisible();
  await expect(app.text("木工坊")).toBeVisible();

  await app.press("邀请团队成员");
  const link = await app.text(/\/invite\//).textContent();
  await colleague.page.goto(link!);
  await colleague.page.getByLabel("姓名").fill("吴二");
  await colleague.page.getByLabel("手机号码").fill("13800000006");
  await colleague.page.getByText("加入", { exact: true }).click();
  await expect(colleague.page.getByText(/13800000006/)).toBeVisible();
  await colleague.open();
  await colleague.enterPassword("13800000006");
  await expect(colleague.text("加入")).toBeVisible();
  await colleague.page.goBack();
  await colleague.press("加入");
  await colleague.press("我");
  await expect(colleague.text("木工坊")).toBeVisible();

  await app.press("短信邀请");
  await app.type("姓名", "吴二");
  await app.type("手机号码", "13800000006");
  await app.press("发送邀请");
  await expect(app.text("该员工已经存在")).toBeVisible();
  await app.press("确定");
  await app.type("姓名", "周一");
  await app.type("手机号码", "13800000005");
  await app.press("发送邀请");
  await app.press("确定");
  const invited = await service.actAs("13800000005");
  const [invite] = await invited<{ id: string }[]>("GET /invites");
  await invited(`PUT /invites/${invite!.id}/accepted`);

  await colleague.press("编辑资料");
  await colleague.press("花名");
  await colleague.type("花名", "小吴");
  await colleague.press("保存");
  await expect(colleague.text("修改成功")).toBeVisible();
  await colleague.field("返回").click();
  await expect(colleague.text("小吴(吴二)")).toBeVisible();

  await app.press("消息");
  await app.press("木工坊");
  await expect(app.text("周一已经加入公司，点击离职该员工")).toBeVisible();
  await app.press(app.page.getByRole("link", { name: "周一", exact: true }));
  await expect(app.text("13800000005")).toBeVisible();
  await app.field("返回").click();
  await app.field("返回").click();
  await app.press("我");
  await app.press("我的公司");
  await app.press("示例科技");
  await expect(app.text("编辑资料")).toBeVisible();
  await expect(app.text("示例科技")).toBeVisible();
  await app.press("消息");
  await expect(app.text("熟悉新系统")).toBeVisible();
  await expect(app.page.getByText("木工坊")).toHaveCount(0);
});
