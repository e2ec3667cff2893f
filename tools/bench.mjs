// Runs the benchmarks in bench/. Most compare the code with a plain baseline on the same data; none passes or fails.
// Files named *.browser.bench.ts run in Chromium, because Node is slow at allocating memory for large strings.
import { readdirSync } from "node:fs";
import { chromium, install, root, run } from "./lib.mjs";

await install();
const { build } = await import("esbuild");
const nameFilter = process.argv[2] ?? "";
const files = readdirSync(`${root}/bench`).filter(
  (name) => name.endsWith(".bench.ts") && name.includes(nameFilter),
);
if (!files.length) throw new Error(`No file in bench/ has "${nameFilter}" in its name.`);
for (const file of files) await (file.includes(".browser.") ? runInBrowser(file) : runInNode(file));

/** Bundles a benchmark into one script, like the app: modules that are loaded one by one have slower functions. */
function bundle(file, options) {
  return build({
    entryPoints: [`${root}/bench/${file}`],
    bundle: true,
    define: { "process.env.NODE_ENV": '"production"' },
    ...options,
  });
}

async function runInNode(file) {
  const outfile = `${root}/node_modules/.cache/bench/${file}.cjs`;
  await bundle(file, { outfile, platform: "node", packages: "external" });
  await run(outfile, []);
}

async function runInBrowser(file) {
  const playwright = await import("@playwright/test");
  const { outputFiles } = await bundle(file, { write: false });
  const browser = await playwright.chromium.launch({ executablePath: await chromium() });
  const page = await browser.newPage();
  page.on("console", (message) => console.log(message.text()));
  page.on("pageerror", (error) => console.error(error));
  await page.addScriptTag({ content: outputFiles[0].text });
  await browser.close();
}
