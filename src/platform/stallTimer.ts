/** Calls `onStall` once nothing has restarted the timer for `timeout` ms. */
export function createStallTimer(timeout: number, onStall: () => void) {
  let timer = setTimeout(onStall, timeout);
  const stop = () => clearTimeout(timer);
  return {
    stop,
    restart() {
      stop();
      timer = setTimeout(onStall, timeout);
    },
  };
}
