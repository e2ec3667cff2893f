import { readFile } from "node:fs/promises";
import sharp from "sharp";

import type { App } from "./app";
import { expect, test } from "./app";
import { data, fixedId } from "../service/core/data";
import { photo } from "../service/core/pictures";
import { createFile, publishFile } from "../service/routes/messaging/files";

const company = "示例科技";

async function openChat(app: App) {
  await app.press("消息");
  await app.press(company);
}

type Upload = { name: string; mimeType: string; buffer: Buffer };

async function send(app: App, entry: "照片" | "文件", files: Upload[]) {
  await app.press(app.field("更多功能"));
  const chooser = app.page.waitForEvent("filechooser");
  await app.field(entry).click();
  await (await chooser).setFiles(files);
}

const picture = (i: number): Upload => ({
  name: `现场${i}.png`,
  mimeType: "image/png",
  buffer: photo(i, 320, 240),
});
const text = (name: string, content: string): Upload => ({
  name,
  mimeType: "text/plain",
  buffer: Buffer.from(content),
});

const getImage = (app: App, name: string) =>
  app.page.getByAltText(name).and(app.page.locator(":not([inert] *)"));

test("pictures sent to a channel can be viewed, saved and forwarded by a colleague", async ({
  app,
  colleague,
}) => {
  await app.signIn();
  await openChat(app);
  await send(app, "照片", [1, 2, 3].map(picture));
  for (const i of [1, 2, 3]) await expect(getImage(app, `现场${i}.png`)).toBeVisible();
  await send(app, "文件", [text("100%.txt", "进度 100%，没有乱码")]);
  await expect(app.text("100%.txt")).toBeVisible();

  await colleague.signIn("13800000002");
  await openChat(colleague);
  const { page } = colleague;
  await getImage(colleague, "现场2.png").click();
  await expect(colleague.text(/^查看原图/)).toBeVisible();
  // The next picture is drawn only after the opened one.
  await expect(getImage(colleague, "现场3.png").first()).toBeAttached();
  await page.mouse.move(350, 400);
  await page.mouse.down();
  await page.mouse.move(40, 400, { steps: 5 });
  await page.mouse.up();
  const saved = page.waitForEvent("download");
  await colleague.field("下载").click();
  const download = await saved;
  expect(download.suggestedFilename()).toBe("现场3.png");
  expect(await readFile(await download.path())).toEqual(picture(3).buffer);
  await expect(colleague.text("已保存到相册")).toBeVisible();

  await colleague.field("图片视频").click();
  await colleague.press("选择");
  for (const i of [1, 2]) await page.getByRole("checkbox", { name: `现场${i}.png` }).click();
  await colleague.field("转发").click();
  await colleague.press("逐条转发");
  await colleague.press("熟悉新系统");
  await colleague.press("发送");
  await expect(colleague.text("转发成功")).toBeVisible();
});

test("a document can be opened after a failure, renamed, downloaded and deleted", async ({
  app,
  colleague,
  service,
}) => {
  await app.signIn();
  await openChat(app);
  await send(app, "文件", [text("纪要.HTML", "<script>parent.document.title='!'</script>第一条")]);
  await colleague.signIn("13800000002");
  await openChat(colleague);

  const path = "/files/*";
  await service.dev("POST /rules", { method: "GET", path, status: 500 });
  await colleague.press("纪要.HTML");
  await expect(colleague.text("加载失败")).toBeVisible();
  await colleague.press("重试");
  const { page } = colleague;
  await expect(page.frameLocator("iframe[title=文件]").getByText(/第一条/)).toContainText("<script>");

  await colleague.press(colleague.field("更多"));
  await colleague.press("修改文件名");
  await colleague.type("修改文件名", "../../x");
  await colleague.press("保存");
  await page.getByRole("button", { name: "确定" }).click();
  await expect(app.text("../../x.HTML")).toBeVisible();

  const saved = page.waitForEvent("download");
  await colleague.press(colleague.field("更多"));
  await colleague.press("下载");
  // Browsers don't keep a leading dot.
  expect((await saved).suggestedFilename()).toMatch(/^[._]+x\.HTML$/);

  await colleague.press(colleague.field("更多"));
  await colleague.press("删除");
  await colleague.press("确定");
  await expect(colleague.text("成功删除")).toBeVisible();
});

test("the last of many sent pictures stays in view", async ({ app }) => {
  await app.signIn();
  await openChat(app);
  const tall = (i: number) => ({ ...picture(i), buffer: photo(i, 240, 520) });
  await send(app, "照片", [1, 2, 3, 4, 5, 6, 7, 8, 9].map(tall));
  await expect(app.text("4人未读").last()).toBeVisible();
  await expect(getImage(app, "现场9.png")).toBeInViewport({ ratio: 0.9 });
});

test("a long screenshot opens at its top in full resolution and can be scrolled", async ({ app }) => {
  await app.signIn();
  await openChat(app);
  await send(app, "照片", [{ ...picture(1), buffer: photo(1, 600, 9000) }]);
  await expect(app.text("4人未读")).toBeVisible();
  await getImage(app, "现场1.png").click();
  const full = getImage(app, "现场1.png").last();
  await expect.poll(() => full.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBe(600);
  const getTop = async () => Math.round((await full.boundingBox())!.y);
  // The picture begins below the buttons.
  await expect.poll(getTop).toBe(96);
  await app.page.mouse.wheel(0, 2000);
  await expect.poll(getTop).toBe(96 - 2000);
});

test("an empty picture is reported, and a failed upload can be retried", async ({ app, service }) => {
  await app.signIn();
  await openChat(app);
  const empty = { name: "空.png", mimeType: "image/png", buffer: Buffer.alloc(0) };
  await send(app, "照片", [empty, picture(1)]);
  await expect(app.text("图片为空, 未发送")).toBeVisible();
  await expect(app.text("空.png")).toBeVisible();
  await app.page.getByRole("button", { name: /确定|OK/ }).click();
  await expect(getImage(app, "现场1.png")).toBeVisible();

  await service.dev("POST /rules", { method: "POST", path: "/files", drop: true, times: 9 });
  await send(app, "照片", [picture(2)]);
  await expect(app.text("发送文件失败, 请重试")).toBeVisible();
  await service.dev("DELETE /rules");
  await app.field("重新发送").click();
  await expect(app.text("发送文件失败, 请重试")).toBeHidden();
  await expect(app.text("4人未读")).toHaveCount(2);
});

test("the pictures of a channel load page by page and can be browsed with the keyboard", async ({ app }) => {
  const channel = data.channels.get(fixedId("shilikejichat"))!;
  const bytes = { content: photo(1, 80, 60), mime_type: "image/png" };
  for (let i = 0; i < 90; i++) {
    publishFile(channel, createFile(`图${i}.png`, channel.id, fixedId("wangwu"), bytes), { silent: true });
  }
  await app.signIn();
  await openChat(app);
  await app.field("更多").click();
  await app.press("图片视频");
  await app.field("图89.png").hover();
  await app.scrollTo(app.field("图0.png"));

  await app.field("图0.png").click();
  await expect(app.text(/^查看原图/)).toBeVisible();
  await app.delayTimers();
  // In wide windows, the app is a column in the middle. The picture follows as soon as the gallery is laid out again.
  await app.page.setViewportSize({ width: 1280, height: 844 });
  const shown = getImage(app, "图0.png").last();
  const getEdges = async () => {
    const { x, width } = (await shown.boundingBox())!;
    return [x, x + width].map(Math.round);
  };
  await expect.poll(getEdges).toEqual([360, 920]);
  // A double click enlarges the picture 2.5 times around the pointer.
  await app.page.mouse.dblclick(760, 400);
  await expect.poll(getEdges).toEqual([360, 920].map((edge) => 760 - 2.5 * (760 - edge)));
  await app.page.keyboard.press("ArrowRight");
  await expect(getImage(app, "图2.png")).toBeAttached();
  await app.page.keyboard.press("Escape");
  await expect(app.text("图片及视频")).toBeVisible();
});

test("a transparent drawing is shown on a light ground that ends with it", async ({ app }) => {
  const channel = data.channels.get(fixedId("shilikejichat"))!;
  const empty = sharp({ create: { width: 80, height: 60, channels: 4, background: "#0000" } });
  const bytes = { content: await empty.png().toBuffer(), mime_type: "image/png" };
  publishFile(channel, createFile("草图.png", channel.id, fixedId("wangwu"), bytes), { silent: true });
  await app.page.setViewportSize({ width: 1280, height: 844 });
  await app.signIn();
  await openChat(app);
  await app.field("更多").click();
  await app.press("图片视频");
  await app.field("草图.png").click();
  // The drawing fills the column from 360 to 920, and is 420 high.
  const places = [
    [640, 216],
    [640, 628],
    [364, 422],
    [916, 422],
    [640, 208],
    [640, 636],
  ] as const;
  const getLights = async () => {
    const picture = sharp(await app.page.screenshot());
    const { data: pixels, info } = await picture.greyscale().raw().toBuffer({ resolveWithObject: true });
    return places.map(([x, y]) => pixels[(y * info.width + x) * info.channels]! > 200);
  };
  await expect.poll(getLights).toEqual([true, true, true, true, false, false]);
});
