/** Reports the keys that have been in view for `ms` without a break. Call `update` whenever the keys in view change. */
export function makeDwellTimer<K>(ms: number, report: (keys: K[]) => void) {
  let startTimes = new Map<K, number>();
  let timer: ReturnType<typeof setTimeout> | undefined;

  function check() {
    const now = Date.now();
    const seen: K[] = [];
    let next = Infinity;
    for (const [key, start] of startTimes) {
      const remaining = start + ms - now;
      if (remaining > 0) next = Math.min(next, remaining);
      else seen.push(key);
    }
    if (next < Infinity) timer = setTimeout(check, next);
    if (seen.length) report(seen);
  }

  return {
    update(inView: K[]) {
      const now = Date.now();
      startTimes = new Map(inView.map((key) => [key, startTimes.get(key) ?? now]));
      clearTimeout(timer);
      timer = setTimeout(check);
    },
    stop: () => clearTimeout(timer),
  };
}
