import { SECOND } from "@/constants/general";

/**
 * Calls `onStall` once nothing has restarted the timer for `timeout` ms. If the timer was due while the phone had
 * suspended the app, it fires at the return, with `wasSuspended`.
 */
export function createStallTimer(timeout: number, onStall: (wasSuspended: boolean) => void) {
  let timer: ReturnType<typeof setTimeout>;
  const stop = () => clearTimeout(timer);
  const restart = () => {
    stop();
    const dueAt = Date.now() + timeout;
    timer = setTimeout(() => onStall(Date.now() > dueAt + SECOND), timeout);
  };
  restart();
  return { stop, restart };
}
