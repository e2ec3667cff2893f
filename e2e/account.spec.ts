import { expect, test, type App, type Service } from "./app";
import { photo } from "../service/core/pictures";

const [admin, member] = ["13800000001", "13800000002"];

/** Presses an icon under the sign-in form, then a button in the other service's window. */
async function authorise(app: App, name: string, answer: string) {
  const opening = app.page.context().waitForEvent("page");
  await app.field(name).click();
  await (await opening).getByText(answer).click();
}

test("an external account signs in the user it is linked to", async ({ app }) => {
  await app.open();
  await authorise(app, "微信", "拒绝");
  await expect(app.text("授权失败")).toBeVisible();
  await authorise(app, "钉钉", `已关联：${member}`);
  await app.press("我");
  await expect(app.text("李四")).toBeVisible();
});

test("an unlinked external account signs in after it is bound to a phone", async ({ app, service }) => {
  await app.open();
  await app.type("手机", member);
  await authorise(app, "微信", "未关联的账号");
  await expect(app.text("绑定手机号")).toBeVisible();
  await expect(app.field("手机")).toHaveValue(member);
  await app.press("获取验证码");
  await expect(app.text(/^剩余/)).toBeVisible();
  await app.type("验证码", await service.smsCode(member));
  await app.press("立即登录");
  await app.press("我");
  await expect(app.text("李四")).toBeVisible();
});

async function confirmPassword(app: App, password: string) {
  await expect(app.text("验证密码")).toBeVisible();
  await app.page.getByPlaceholder("请输入密码").and(app.page.locator(":not([inert] *)")).fill(password);
  await app.press("确定");
}

test("a user can change phone and password after confirming the current password", async ({
  app,
  service,
}) => {
  const phone = "13911113333";
  await app.signIn(member);
  await app.press("我");
  await app.press("编辑资料");
  await app.text(member).click();
  const change = app.page
    .getByRole("button", { name: "更换手机号" })
    .and(app.page.locator(":not([inert] *)"));
  await app.press(change);
  await confirmPassword(app, "wrong1234");
  await expect(app.text("不可预见错误")).toBeVisible();
  await app.press("确定");
  await app.press(change);
  await confirmPassword(app, "demo1234");
  await app.type("新手机", phone);
  await app.press("获取验证码");
  await expect(app.text(/^剩余/)).toBeVisible();
  await app.type("验证码", await service.smsCode(phone));
  await app.press("确定");
  await expect(app.text(`你当前手机号：${phone}`)).toBeVisible();
  await app.field("返回").click();

  await app.press("密码设置");
  await app.press("重设密码");
  await confirmPassword(app, "demo1234");
  await app.type("新密码", "demo1234");
  await app.press("确定");
  await expect(app.text("新密码不能和原密码相同，请更换其他密码。")).toBeVisible();
  await app.press("确定");
  await app.type("新密码", "demo5678");
  // The password is changed, but the response is lost.
  await app.page.route("**/users/password", async (route) => {
    await route.fetch();
    await route.abort();
  });
  await app.press("确定");

  await app.press("设置");
  await app.press("退出登录");
  await app.type("手机", phone);
  await app.type("密码", "demo5678");
  await app.press("立即登录");
  await app.press("我");
  await expect(app.text("李四")).toBeVisible();
});

async function openCancellation(app: App) {
  await app.press("我");
  await app.press("设置");
  await app.press("账号注销");
  await app.press("确认注销");
  await expect(app.text("请勾选同意“注销协议”")).toBeVisible();
  await app.press("确定");
  await app.press("我已阅读并同意");
  await app.press("确认注销");
}

const getFeedbacks = async (service: Service) =>
  (await service.dev<{ body: object }[]>("GET /requests?path=/enterprises/*/feedback")).map(
    ({ body }) => body,
  );

test("an account can be closed with a reason and a code", async ({ app, service }) => {
  await app.signIn(member);
  await openCancellation(app);
  await app.press("下一步");
  await expect(app.text("请选择注销原因")).toBeVisible();
  await app.press("确定");
  await app.press("其他");
  await app.press("下一步");
  await app.press("获取验证码");
  await expect(app.text(/秒后重发$/)).toBeVisible();
  // Going one step back and forth keeps all input.
  await app.field("返回").click();
  await app.press("下一步");
  await app.type("验证码", await service.smsCode(member));
  const confirm = async () => {
    await app.press("确认注销");
    await expect(app.text("注销确认")).toBeVisible();
    await app.press("确定");
  };
  await service.dev("POST /rules", { method: "DELETE", path: "/users", status: 500 });
  await confirm();
  await expect(app.text("系统异常, 请稍候重试")).toBeVisible();
  await app.press("确定");
  // This time the account is deleted, but the response is lost.
  await app.page.route("**/users", async (route) => {
    if (route.request().method() !== "DELETE") return route.continue();
    await route.fetch();
    await route.abort();
  });
  await confirm();
  await app.enterPassword(member);
  await expect(app.text("手机号或密码不正确")).toBeVisible();
  expect(await getFeedbacks(service)).toEqual([
    { type: "Cancel", title: "其他", description: "其他", attachment_ids: [] },
  ]);
});

test("the only administrator of a company cannot close the account", async ({ app }) => {
  await app.signIn(admin);
  await openCancellation(app);
  await expect(app.text(/^你是当前企业唯一系统管理员/)).toBeVisible();
});

test("feedback is sent without failed and deleted pictures", async ({ app, page, service }) => {
  await app.signIn(member);
  await app.press("我");
  await app.press("反馈问题与建议");
  await app.type("标题", "时间显示错误");
  await app.type("描述", "差了八小时");
  await service.dev("POST /rules", { path: "/feedbacks/upload", status: 500 });
  const choosing = page.waitForEvent("filechooser");
  await app.field("照片").click();
  const files = [1, 2, 3].map((i) => ({
    name: `${i}.png`,
    mimeType: "image/png",
    buffer: photo(i, 64, 64),
  }));
  await (await choosing).setFiles(files);
  await expect(app.text("图片上传失败")).toBeVisible();
  await app.press("确定");
  await expect(app.field("删除图片")).toHaveCount(2);
  await app.field("删除图片").first().click();
  await app.press("发送");
  await expect(app.text("反馈发送成功")).toBeVisible();
  await app.press("确定");
  await expect(app.text("设置")).toBeVisible();
  expect(await getFeedbacks(service)).toEqual([
    {
      type: "Issue",
      title: "时间显示错误",
      description: "差了八小时",
      attachment_ids: [expect.any(Number)],
    },
  ]);
});

test("the app's log can be sent as feedback", async ({ app, service }) => {
  await app.signIn(member);
  await app.press("我");
  await app.press("反馈问题与建议");
  await app.press("日志");
  await app.press("发送");
  await expect(app.text("日志发送成功")).toBeVisible();
  expect(await getFeedbacks(service)).toEqual([
    { type: "Issue", title: "日志", description: expect.stringContaining(" INFO ") },
  ]);
});
