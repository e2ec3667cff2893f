/** Reports the keys that have been in view for `ms` without a break. Call `update` whenever the keys in view change. */
export function makeDwellTimer<K>(ms: number, report: (keys: K[]) => void) {
  let since = new Map<K, number>();
  let timer: ReturnType<typeof setTimeout> | undefined;

  function check() {
    const now = Date.now();
    const seen: K[] = [];
    let next = Infinity;
    for (const [key, start] of since) {
      const left = start + ms - now;
      if (left > 0) next = Math.min(next, left);
      else seen.push(key);
    }
    if (next < Infinity) timer = setTimeout(check, next);
    if (seen.length) report(seen);
  }

  return {
    update(inView: K[]) {
      const now = Date.now();
      since = new Map(inView.map((key) => [key, since.get(key) ?? now]));
      clearTimeout(timer);
      timer = setTimeout(check);
    },
    stop: () => clearTimeout(timer),
  };
}
