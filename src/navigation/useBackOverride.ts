import { useEffect, useEffectEvent } from "react";

import { addBackGuard } from "./nav";

/** What a step back does in place of leaving the screen, whichever way it is asked for; false: it leaves. */
export function useBackOverride(screenId: string, action: (() => void) | false) {
  const run = useEffectEvent(() => {
    if (action) action();
  });
  const isActive = !!action;
  useEffect(() => {
    if (!isActive) return;
    return addBackGuard(screenId, () => {
      run();
      return true;
    });
  }, [isActive, screenId]);
}
