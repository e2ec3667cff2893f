import { SECOND } from "@/constants/general";

import { afterPaint } from "./afterPaint";

const LONGEST_PAUSE = 60 * SECOND;

/**
 * One request at a time. Asked for during one, or by its own "again", `load` runs once more when the screen has taken
 * the answer in; after a failure (false) it runs again by itself, with growing pauses.
 */
export function makeLoader(load: () => Promise<boolean | "again">) {
  let isRunning = false;
  let isAskedAgain = false;
  let isStopped = false;
  let failures = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function run() {
    clearTimeout(timer);
    timer = undefined;
    isAskedAgain = false;
    isRunning = true;
    const outcome = await load();
    if (outcome === "again") isAskedAgain = true;
    failures = outcome ? 0 : failures + 1;
    if (!failures && isAskedAgain && !isStopped) return afterPaint(run);
    isRunning = false;
    if (failures && !isStopped) timer = setTimeout(run, Math.min(SECOND * 2 ** failures, LONGEST_PAUSE));
  }

  return {
    start() {
      isStopped = false;
      if (isRunning) isAskedAgain = true;
      else if (!timer) void run();
    },
    /** Ends the pause after a failure. */
    retryNow() {
      if (timer) void run();
    },
    stop() {
      isStopped = true;
      clearTimeout(timer);
      timer = undefined;
    },
  };
}
