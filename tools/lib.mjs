import { spawn, spawnSync } from "node:child_process";
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { delimiter, isAbsolute, join, resolve } from "node:path";
import { setTimeout } from "node:timers/promises";
import { fileURLToPath } from "node:url";

const [major, minor] = process.versions.node.split(".").map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Node 20.19 or later is needed, this is ${process.version}.`);
  process.exit(1);
}

// Errors are reported without a stack trace. A failed command may already have printed its output.
process.on("uncaughtException", (error) => {
  if (!error.isReported) console.error((error.output ?? "") + error.message);
  process.exit(1);
});

export const root = resolve(fileURLToPath(import.meta.url), "../..");

/** The script of an installed command. Windows can't start the files in node_modules/.bin without a shell. */
export function bin(name) {
  const folder = join(root, "node_modules", name === "tsc" ? "typescript" : name);
  const { bin: scripts } = JSON.parse(readFileSync(join(folder, "package.json"), "utf8"));
  return join(folder, scripts[name] ?? scripts);
}

const mtime = (path) => (existsSync(path) ? statSync(path).mtimeMs : 0);

function newest(path) {
  if (!existsSync(path)) return 0;
  const stat = statSync(path);
  if (!stat.isDirectory()) return stat.mtimeMs;
  return readdirSync(path).reduce((max, name) => Math.max(max, newest(join(path, name))), stat.mtimeMs);
}

const children = new Set();
process.on("SIGTERM", () => process.exit(1));
process.on("exit", () => {
  for (const child of children) child.kill();
});
// Killing `npm start` by its process id may end only npm and its shell. Without this check, the service would keep
// running and hold its port.
const parent = process.ppid;
if (process.env.npm_lifecycle_event)
  setInterval(() => process.ppid === parent || process.exit(1), 300).unref();

/** Runs a script (by its full path) or another command in the project's folder; rejects when it fails. */
export function run(command, args, { env, quiet = false, name = command } = {}) {
  return new Promise((done, fail) => {
    const isScript = isAbsolute(command);
    const child = spawn(isScript ? process.execPath : command, isScript ? [command, ...args] : args, {
      cwd: root,
      env: { ...process.env, ...env },
      stdio: quiet ? ["ignore", "pipe", "pipe"] : "inherit",
    });
    children.add(child);
    let output = "";
    child.stdout?.on("data", (data) => (output += data));
    child.stderr?.on("data", (data) => (output += data));
    child.on("error", fail);
    child.on("close", (code) => {
      children.delete(child);
      if (code === 0) done(output);
      else fail(Object.assign(new Error(`${name} ended with code ${code}`), { output, isReported: !quiet }));
    });
  });
}

/** The names of the steps that failed. */
export const failed = [];

/** Runs one of several checks and prints whether it passed. The others run even if it failed. */
export async function step(name, work) {
  const start = Date.now();
  const outcome = await work().then(
    () => "ok",
    (error) => {
      failed.push(name);
      return `FAILED\n${error.output ?? error}`;
    },
  );
  console.log(`${name} (${Math.round((Date.now() - start) / 1000)} s): ${outcome}`);
}

/** The port of the local service: `PORT`, or 8090 by default. */
export function servicePort() {
  const text = process.env.PORT ?? "8090";
  const port = Number(text);
  if (Number.isInteger(port) && port > 0 && port < 65536) return String(port);
  throw new Error(`PORT is "${text}"; it must be a number from 1 to 65535.`);
}

export async function install() {
  if (mtime(join(root, "node_modules/.package-lock.json")) >= mtime(join(root, "package-lock.json"))) return;
  console.log("Installing packages…");
  // Without the log level, npm prints hundreds of lines of warnings on Node 20.
  // Windows can't start npm by its name.
  const npm = process.platform === "win32" ? process.env.npm_execpath : "npm";
  await run(npm, ["ci", "--include=dev", "--no-audit", "--no-fund", "--loglevel=error"]);
}

const CHROMIUM_NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable"];

function findChromium() {
  const chosen = process.env.CHROMIUM_PATH;
  if (chosen && !existsSync(chosen)) throw new Error(`CHROMIUM_PATH is "${chosen}", which does not exist.`);
  if (chosen) return chosen;
  for (const folder of (process.env.PATH ?? "").split(delimiter))
    for (const name of CHROMIUM_NAMES) if (existsSync(join(folder, name))) return join(folder, name);
}

/** Runs apt-get. New machines often install updates at first, so this waits as long as another process uses apt. */
async function apt(...args) {
  const options = { quiet: true, env: { DEBIAN_FRONTEND: "noninteractive", LC_ALL: "C" } };
  for (let isWaiting = false; ; isWaiting = true) {
    try {
      return await run("apt-get", ["-qq", ...args], options);
    } catch (error) {
      if (!error.output?.includes("Could not get lock")) throw error;
      if (!isWaiting) console.log("Waiting for another apt process…");
      await setTimeout(2000);
    }
  }
}

/** Finds the browser for end-to-end tests: `CHROMIUM_PATH`, else one on `PATH`, else a newly installed one. */
export async function chromium() {
  const found = findChromium();
  if (found) return found;
  console.log("Installing Chromium…");
  const debian = process.getuid?.() === 0 && spawnSync("apt-get", ["--version"]).status === 0;
  if (debian) {
    await apt("update");
    await apt("install", "-y", "chromium", "fonts-noto-cjk", "fonts-noto-color-emoji");
    return findChromium();
  }
  await run(bin("playwright"), ["install", "chromium"]);
  return (await import("@playwright/test")).chromium.executablePath();
}

export const web = join(root, "dist/web");

/** Builds the browser app when its sources are newer than the last build. */
export async function buildWeb(options) {
  const sources = ["src", "assets", "public", "index.ts", "app.json", "babel.config.js", "package-lock.json"];
  // Expo empties the folder first and writes all files at the same time, so only a file of our own, written last, tells
  // that a build was not interrupted.
  const complete = join(web, "complete");
  if (mtime(complete) > Math.max(...sources.map((name) => newest(join(root, name))))) return;
  await run(bin("expo"), ["export", "--platform", "web", "--output-dir", web], {
    name: "Browser build",
    ...options,
  });
  writeFileSync(complete, "");
}
