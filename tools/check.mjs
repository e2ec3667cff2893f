// Types, lint, format, unused code and the unit tests of what changed: for while one works.
import { install, run, bin } from "./lib.mjs";

await install();
await run(bin("tsc"), [
  "--noEmit",
  "--incremental",
  "--tsBuildInfoFile",
  "node_modules/.cache/check.tsbuildinfo",
]);
await run(bin("eslint"), [
  ".",
  "--cache",
  "--cache-location",
  "node_modules/.cache/eslint",
  "--max-warnings",
  "0",
]);
await run(bin("prettier"), [".", "--check", "--cache", "--log-level", "warn"]);
await run(bin("knip"), []);
await run(bin("jest"), ["--onlyChanged"]);
