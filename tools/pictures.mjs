// Draws a PNG beside each SVG source in assets/pictures. To be sharp on every phone, it has three times the size of the
// source (or `data-scale` times), so components that show it must set its size. The result is committed: run this only
// after a change. To draw only some pictures, name them: `node tools/pictures.mjs logo no_data`.
import { readdirSync, readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { chromium as browserType } from "@playwright/test";
import { chromium } from "./lib.mjs";

const folder = fileURLToPath(new URL("../assets/pictures/", import.meta.url));
const selected = process.argv.slice(2);
const names = readdirSync(folder, { recursive: true })
  .filter((file) => file.endsWith(".svg"))
  .map((file) => file.slice(0, -".svg".length))
  .filter((name) => !selected.length || selected.includes(name));

const browser = await browserType.launch({ executablePath: await chromium() });
const page = await browser.newPage();
for (const name of names) {
  const svg = readFileSync(`${folder}${name}.svg`, "utf8");
  const [, width, height] = /width="(\d+)" height="(\d+)"/.exec(svg).map(Number);
  const scale = Number(/data-scale="(\d)"/.exec(svg)?.[1] ?? 3);
  await page.setViewportSize({ width: width * scale, height: height * scale });
  await page.setContent(`<style>body{margin:0}svg{display:block;width:100vw;height:100vh}</style>${svg}`);
  await page.screenshot({ path: `${folder}${name}.png`, omitBackground: true });
}
await browser.close();
