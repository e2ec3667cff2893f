import { expect, test } from "./app";

test("a restart goes on with the session, even after one without connection", async ({ app, page }) => {
  await app.signIn();
  await page.route("**/api/**", (route) => route.abort());
  await page.reload();
  await expect(app.text("立即登录")).toBeVisible();

  await page.unroute("**/api/**");
  await page.reload();
  await app.press("我");
  await expect(app.text("王五")).toBeVisible();
});

for (const when of ["at once", "at the next start"]) {
  test(`a password changed elsewhere ends the session ${when}`, async ({ app, page, service }) => {
    await app.signIn();
    if (when !== "at once") await page.goto("about:blank");
    const elsewhere = await service.actAs("13800000001");
    await elsewhere("PUT /users/password", { old_password: "demo1234", new_password: "demo5678" });
    if (when !== "at once") await page.goto("/");
    await expect(app.text("立即登录")).toBeVisible();
  });
}

test("a sign-out leaves no token behind", async ({ app, page }) => {
  const opening = page.waitForResponse("**/users/login");
  await app.signIn();
  const { token } = (await (await opening).allHeaders()) as { token: string };
  const isKept = async () =>
    JSON.stringify(await page.context().storageState({ indexedDB: true })).includes(token);
  expect(await isKept()).toBe(true);

  await app.press("我");
  await app.press("设置");
  await app.press("退出登录");
  await expect(app.text("立即登录")).toBeVisible();
  expect(await isKept()).toBe(false);
});
