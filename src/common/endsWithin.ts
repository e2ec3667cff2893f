import type { Ms } from "@/records/common";

/** Waits for `pending`, but no longer than `timeout`. Returns whether it has ended by then. */
export async function endsWithin(timeout: Ms, pending: Promise<unknown>): Promise<boolean> {
  let timer;
  const timeLimit = new Promise<boolean>((resolve) => (timer = setTimeout(resolve, timeout, false)));
  try {
    return await Promise.race([pending.then(() => true), timeLimit]);
  } finally {
    clearTimeout(timer);
  }
}
