// Runs every measurement in bench/: ratios against a plain baseline on the same data, never pass or fail.
// Those named *.browser.bench.ts run in Chromium: Node is slow at handing out memory for large texts.
import { readdirSync } from "node:fs";
import { bin, chromium, install, root, run } from "./lib.mjs";

await install();
const wanted = process.argv[2] ?? "";
const files = readdirSync(`${root}/bench`).filter(
  (name) => name.endsWith(".bench.ts") && name.includes(wanted),
);
for (const file of files)
  await (file.includes(".browser.") ? runInBrowser(file) : run(bin("tsx"), [`bench/${file}`]));

async function runInBrowser(file) {
  const [{ build }, playwright] = await Promise.all([import("esbuild"), import("@playwright/test")]);
  const { outputFiles } = await build({ entryPoints: [`${root}/bench/${file}`], bundle: true, write: false });
  const browser = await playwright.chromium.launch({ executablePath: await chromium() });
  const page = await browser.newPage();
  page.on("console", (message) => console.log(message.text()));
  await page.addScriptTag({ content: outputFiles[0].text });
  await browser.close();
}
