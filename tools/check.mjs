// The quick checks during development: types, lint, format, unused code and the unit tests that depend on
// uncommitted changes.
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
