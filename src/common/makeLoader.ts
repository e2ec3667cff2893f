import { SECOND } from "@/constants/general";

import { afterPaint } from "./afterPaint";

const MAX_RETRY_DELAY = 60 * SECOND;

/**
 * Runs one request at a time. If `start` is called during a request, or `load` returns "again", `load` runs once more
 * after the screen has shown the response. After a failure (false), it is retried with growing pauses.
 */
export function makeLoader(load: () => Promise<boolean | "again">) {
  let isRunning = false;
  let isRepeatRequested = false;
  let isStopped = false;
  let failures = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function run() {
    clearTimeout(timer);
    timer = undefined;
    isRepeatRequested = false;
    isRunning = true;
    const outcome = await load();
    if (outcome === "again") isRepeatRequested = true;
    failures = outcome ? 0 : failures + 1;
    if (!failures && isRepeatRequested && !isStopped) return afterPaint(run);
    isRunning = false;
    if (failures && !isStopped) timer = setTimeout(run, Math.min(SECOND * 2 ** failures, MAX_RETRY_DELAY));
  }

  return {
    start() {
      isStopped = false;
      if (isRunning) isRepeatRequested = true;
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
