import { useEffect, useEffectEvent } from "react";

import { addBackGuard } from "./nav";

/** Runs `action` when the user goes back in any way, instead of leaving the screen. With false, the screen is left. */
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
