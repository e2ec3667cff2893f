// Runs every check that must pass before a change lands, in parallel where possible.
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir, totalmem } from "node:os";
import { join } from "node:path";
import { bin, buildWeb, chromium, failed, install, root, run, step } from "./lib.mjs";

// A second download is often unpacked to a folder such as "client (1)".
if (/[()[\]]/.test(root)) throw new Error(`Lint doesn't work in a folder with brackets in its path: ${root}`);
await install();
const browser = await chromium();
const reports = mkdtempSync(join(tmpdir(), "reports-"));
const jestReport = join(reports, "jest.json");
const e2eReport = join(reports, "e2e.json");

const read = (path) => {
  try {
    return JSON.parse(readFileSync(path, "utf8"));
  } catch {
    return {};
  }
};

const quiet = { quiet: true };
const phones = ["--platform", "android", "--platform", "ios", "--output-dir", join(root, "dist/phones")];

// Each of these needs more than a gigabyte, so a small machine does them one after another.
const memory = Math.min(totalmem(), process.constrainedMemory() || Infinity) / 1024 ** 3;
const isSmall = memory < 8;
const groups = [
  () =>
    step("Types", () => run(bin("tsc"), ["--noEmit"], quiet)).then(() =>
      step("Lint", () => run(bin("eslint"), [".", "--max-warnings", "0"], quiet)),
    ),
  () => step("Unused code", () => run(bin("knip"), [], quiet)),
  () => step("Format", () => run(bin("prettier"), ["--check", "."], quiet)),
  () =>
    step("Unit tests", () => {
      const workers = isSmall ? "1" : "3";
      return run(bin("jest"), ["--ci", "-w", workers, "--json", "--outputFile", jestReport], quiet);
    }),
  () =>
    step("Browser bundle", () => buildWeb(quiet)).then(() =>
      step("Phone bundles", () => run(bin("expo"), ["export", ...phones], quiet)),
    ),
];
if (isSmall) for (const group of groups) await group();
else await Promise.all(groups.map((group) => group()));
if (!failed.includes("Browser bundle"))
  await step("End-to-end tests", () =>
    // On a busy machine, a press may miss a moving screen.
    run(bin("playwright"), ["test", "-c", "e2e", "--retries", "2"], {
      ...quiet,
      env: { CHROMIUM_PATH: browser, PLAYWRIGHT_JSON_OUTPUT_NAME: e2eReport },
    }),
  );

const unit = read(jestReport);
const e2e = read(e2eReport).stats ?? {};
rmSync(reports, { recursive: true });

if (failed.length) console.log(`\nFailed: ${failed.join(", ")}`);
const repeated = e2e.flaky ?? 0;
console.log(
  `\n${(unit.numPassedTests ?? 0) + (e2e.expected ?? 0) + repeated} passed${repeated ? ` (${repeated} only when repeated)` : ""}, ` +
    `${(unit.numFailedTests ?? 0) + (e2e.unexpected ?? 0)} failed`,
);
process.exit(failed.length ? 1 : 0);
