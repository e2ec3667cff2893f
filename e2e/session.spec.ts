import { App, expect, test } from "./app";

test("an offline start continues the session unless the user chooses another account", async ({
  app,
  page,
}) => {
  await app.signIn();
  await page.route("**/api/**", (route) => route.abort());
  await page.reload();
  await app.press("重试");
  await expect(app.text("无法连接服务器")).toBeVisible();
  await page.unroute("**/api/**");
  await app.press("我");
  await expect(app.text("王五")).toBeVisible();

  await page.route("**/api/**", (route) => route.abort());
  await page.reload();
  await app.press("使用其他账号登录");
  await page.unroute("**/api/**");
  await app.enterPassword("13800000002");
  await expect(app.text("我")).toBeVisible();
  await page.reload();
  await app.press("我");
  await expect(app.text("李四")).toBeVisible();
});

test("a reload asks before discarding a half-written form", async ({ app, page }) => {
  await app.signIn();
  await app.press("我");
  await app.press("反馈问题与建议");
  await app.type("标题", "时间显示错误");
  const refusal = page.waitForEvent("dialog").then((question) => question.dismiss());
  await page.evaluate(() => location.reload());
  await refusal;
  await expect(app.field("标题")).toHaveValue("时间显示错误");
});

test("a tab left from the previous user does not end the new user's session", async ({
  app,
  page,
  context,
}) => {
  await app.signIn();
  const other = new App(await context.newPage());
  await other.page.goto("/");
  await expect(other.text("我")).toBeVisible();
  await app.press("我");
  await app.press("设置");
  await app.press("退出登录");
  await app.enterPassword("13800000002");
  await expect(other.text("登录已失效，请重新登录")).toBeVisible();
  await expect(app.text("我")).toBeVisible();

  await page.reload();
  await app.press("我");
  await expect(app.text("李四")).toBeVisible();
});

for (const when of ["at once", "at the next start"]) {
  test(`a password changed elsewhere ends the session ${when}`, async ({ app, page, service }) => {
    await app.signIn();
    if (when !== "at once") await page.goto("about:blank");
    const elsewhere = await service.actAs("13800000001");
    await elsewhere("PUT /users/password", { old_password: "demo1234", new_password: "demo5678" });
    if (when !== "at once") await page.goto("/");
    await expect(app.text("登录已失效，请重新登录")).toBeVisible();
    await app.press("确定");
    await expect(app.text("立即登录")).toBeVisible();
  });
}

test("the service's pages open after a browser restart", async ({ app, page, context }) => {
  await app.signIn();
  for (const { name, expires } of await context.cookies())
    if (expires < 0) await context.clearCookies({ name });
  await page.reload();
  await app.press("绩效");
  await expect(page.frameLocator("iframe").getByText("绩效工作台")).toBeVisible();
});

test("a service's page loads on retry after a gateway's error page", async ({ app, page }) => {
  const pages = "**/perf/**";
  const failWith = (body: string) =>
    page.route(pages, (route) => route.fulfill({ status: 503, contentType: "text/html", body }));
  await failWith("");
  await app.signIn();
  await app.press("绩效");
  await expect(app.text("重试")).toBeVisible();

  // Safari does not report the status.
  await page.addInitScript(() =>
    Reflect.deleteProperty(PerformanceResourceTiming.prototype, "responseStatus"),
  );
  await failWith("<title>503 Service Temporarily Unavailable</title>");
  await app.press("重试");
  await expect(app.text("重试")).toBeVisible();
  await page.unroute(pages);
  await app.press("重试");
  await expect(page.frameLocator("iframe").getByText("绩效工作台")).toBeVisible();
});

test("a sign-out removes the token from the browser's storage", async ({ app, page }) => {
  const opening = page.waitForResponse("**/users/login");
  await app.signIn();
  const { token } = (await (await opening).allHeaders()) as { token: string };
  const isTokenStored = async () =>
    JSON.stringify(await page.context().storageState({ indexedDB: true })).includes(token);
  expect(await isTokenStored()).toBe(true);

  await app.press("我");
  await app.press("设置");
  await app.press("退出登录");
  await expect(app.text("立即登录")).toBeVisible();
  expect(await isTokenStored()).toBe(false);
});

test("the app works in a browser that blocks all storage", async ({ app, page }) => {
  await page.addInitScript(() => {
    for (const name of ["localStorage", "sessionStorage", "indexedDB"])
      Object.defineProperty(window, name, {
        get() {
          throw new DOMException("Access is denied", "SecurityError");
        },
      });
  });
  await page.goto("/");
  await app.press("同意并接受");
  await page.getByRole("button", { name: "能力复用" }).click();
  await app.press("立即使用");
  await app.enterPassword("13800000001");
  await app.press("我");
  await app.press("设置");
  await expect(app.text("退出登录")).toBeVisible();
});

test("an open tab loads the new version when its own code is missing from the server", async ({
  app,
  page,
}) => {
  let isNew = false;
  await page.route("**/Settings-*.js", (route) =>
    isNew ? route.continue() : route.fulfill({ status: 404, body: "" }),
  );
  await app.signIn();
  await page.route("/", async (route) => {
    isNew = route.request().isNavigationRequest();
    const response = await route.fetch();
    const body = (await response.text()).replaceAll('.js"', '.js?new"');
    await route.fulfill({ response, body });
  });
  await app.press("我");
  // Prevents a reload, as the app does during an upload.
  const listener = await page.evaluateHandle(() => {
    const blockUnload = (event: Event) => event.preventDefault();
    window.addEventListener("beforeunload", blockUnload);
    return blockUnload;
  });
  await app.press("设置");
  await expect(app.text("重试")).toBeVisible();
  await listener.evaluate((handler) => window.removeEventListener("beforeunload", handler));
  await app.press("重试");
  await expect.poll(() => isNew).toBe(true);
  await app.press("我");
  await app.press("设置");
  await expect(app.text("退出登录")).toBeVisible();

  expect((await page.request.get("/_expo/static/js/web/Settings-old.js")).status()).toBe(404);
});

test("a screen loads on retry after a network's login page replaced its code", async ({ app, page }) => {
  await app.signIn();
  await app.press("我");
  await expect(app.text("设置")).toBeVisible();
  const everything = "**/*";
  await page.route(everything, (route) => route.fulfill({ contentType: "text/html", body: "<p>WLAN</p>" }));
  await app.press("设置");
  await expect(app.text("重试")).toBeVisible();
  await expect(app.text("发生未知错误")).toBeHidden();
  await page.unroute(everything);
  await app.press("重试");
  await app.press("设置");
  await expect(app.text("退出登录")).toBeVisible();
});
