// Runs every measurement in bench/: ratios against a plain baseline on the same data, never pass or fail.
import { readdirSync } from "node:fs";
import { install, run, bin, root } from "./lib.mjs";

await install();
const wanted = process.argv[2] ?? "";
for (const file of readdirSync(`${root}/bench`).filter(
  (name) => name.endsWith(".bench.ts") && name.includes(wanted),
))
  await run(bin("tsx"), [`bench/${file}`]);
