// The quick checks during development: types, lint, format, unused code and the unit tests that depend on
// uncommitted changes.
import { bin, failed, install, run, step } from "./lib.mjs";

await install();
const check = (name, command, ...args) => step(name, () => run(bin(command), args, { quiet: true }));
const cache = "node_modules/.cache";
await check("Types", "tsc", "--noEmit", "--incremental", "--tsBuildInfoFile", `${cache}/check.tsbuildinfo`);
await check("Lint", "eslint", ".", "--cache", "--cache-location", `${cache}/eslint`, "--max-warnings", "0");
await check("Format", "prettier", ".", "--check", "--cache", "--log-level", "warn");
await check("Unused code", "knip");
// The change of a shared component runs hundreds of tests, so their progress is shown.
await step("Unit tests of uncommitted changes", () => run(bin("jest"), ["--onlyChanged"]));
process.exit(failed.length ? 1 : 0);
