import type { Ms } from "@/records/common";

/** Waits for something to end, but no longer than `patience`; tells whether it has. */
export async function endsWithin(timeout: Ms, pending: Promise<unknown>): Promise<boolean> {
  let timer;
  const isLate = new Promise<boolean>((resolve) => (timer = setTimeout(resolve, timeout, false)));
  try {
    return await Promise.race([pending.then(() => true), isLate]);
  } finally {
    clearTimeout(timer);
  }
}
