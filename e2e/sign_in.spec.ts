import { expect, test } from "./app";

test("a first run leads through the introduction to the password sign-in", async ({ app, page }) => {
  await page.goto("/");
  await app.press("同意并接受");
  await page.getByRole("button", { name: "能力复用" }).click();
  await app.press("立即使用");

  await app.enterPassword("13800000002");
  await app.press("我");
  await expect(app.text("李四")).toBeVisible();
});

test("a newer version for iPhones does not keep users of browsers out", async ({ app, service }) => {
  await service.dev("PUT /config", { IosLatestVersion: "99.0.0" });
  await app.signIn();
});

test("an invited user signs in by code and joins the company", async ({ app, service }) => {
  const phone = "13800000006";
  const admin = await service.actAs("13800000001");
  const [company] = await admin<{ id: string }[]>("GET /enterprises");
  await admin(`POST /enterprises/${company!.id}/invites`, [{ username: "吴二", phone }]);

  await app.open();
  await app.press("使用手机验证码登录");
  await app.type("手机", phone);
  await app.press("获取验证码");
  await expect(app.text(/^剩余/)).toBeVisible();
  await app.type("验证码", await service.smsCode(phone));
  await app.press("立即登录");
  await expect(app.text("示例科技")).toBeVisible();
  // The user becomes a member, but the response is lost.
  await app.page.route("**/accepted", async (route) => {
    await route.fetch();
    await route.abort();
  });
  await app.press("加入");

  await app.press("我");
  await expect(app.text("吴二")).toBeVisible();
  await expect(app.text("示例科技")).toBeVisible();
});

test("a new user signs up and founds a company", async ({ app, service }) => {
  const phone = "13911112222";
  await app.open();
  await app.press("注册");
  await app.type("手机", phone);
  await app.press("获取验证码");
  await expect(app.text(/^剩余/)).toBeVisible();
  await app.type("验证码", await service.smsCode(phone));
  await app.type("密码", "secret123");
  await app.press("我已阅读并同意");
  await app.press("开始使用");

  await app.type("姓名", "孙七");
  await app.type("公司全称", "孙七的小店");
  await app.type("公司简称", "小店");
  await app.press("保存");

  await app.press("我");
  await expect(app.text("孙七")).toBeVisible();
  await expect(app.text("小店")).toBeVisible();
});
