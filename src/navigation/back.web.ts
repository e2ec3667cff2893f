import { useEffect, useRef, useSyncExternalStore } from "react";

import { isDialogOpen, watchDialogs } from "./Dialogs";
import { back, escape, getTree, watchTree } from "./nav";
import { countClosable, topEntry } from "./tree";

const readPosition = (): number => window.history.state?.nav ?? 0;

/** The browser's position in the history, which a reload preserves. */
let currentPosition = readPosition();

function addHistoryEntry(nav: number) {
  currentPosition = nav;
  window.history.pushState({ nav, isAutomatic: navigator.userActivation?.isActive === false }, "");
}

function addHistoryEntries(steps: number) {
  while (currentPosition < steps) addHistoryEntry(currentPosition + 1);
}

/**
 * Safari's back button skips entries that were added without a click or key, as when a reminder opens, and so leaves the
 * app. The next click or key therefore adds another entry.
 */
function followAutomaticEntry() {
  // Only a fraction, because this entry is not for anything that can be closed.
  if (window.history.state?.isAutomatic) addHistoryEntry(currentPosition + 0.01);
}

function watch(watcher: () => void) {
  const stops = [watchTree(watcher), watchDialogs(watcher)];
  return () => stops.forEach((stop) => stop());
}

/** Returns how many times "back" can close something; at least 1 while a question is open or would be asked. */
function countSteps() {
  const tree = getTree();
  const [root] = tree.layers;
  const hasGuard = [...tree.overlays, ...(root ? [topEntry(root)] : [])].some(({ guarded }) => guarded);
  return Math.max(countClosable(tree), hasGuard || isDialogOpen() ? 1 : 0);
}

/**
 * Handles the browser's back button with one history entry for each thing that can be closed. The address does not
 * change. When the app closes something by itself, the entry stays, and is reused or skipped later.
 */
export function useBackButton() {
  const steps = useSyncExternalStore(watch, countSteps, countSteps);
  const formerSteps = useRef(0);
  useEffect(() => {
    // After a "back", `onPop` returns to an entry that exists.
    if (steps > formerSteps.current) addHistoryEntries(steps);
    formerSteps.current = steps;
  }, [steps]);

  useEffect(() => {
    const onPop = () => {
      const isForward = readPosition() > currentPosition;
      currentPosition = readPosition();
      if (isForward) return;
      if (!back()) return window.history.go(-currentPosition - 1);
      const remaining = countSteps();
      // Something is still open, so the next "back" needs an entry that Safari does not skip. A new one would be skipped,
      // but the one just left was added by a click or key.
      if (remaining > currentPosition || (remaining && window.history.state?.isAutomatic))
        window.history.forward();
    };
    // While an input method is composing, the key belongs to it.
    const onKey = (event: KeyboardEvent) => {
      if (event.key === "Escape" && !event.isComposing && escape()) event.stopPropagation();
    };
    window.addEventListener("popstate", onPop);
    // In the capture phase, because text fields stop the propagation of key events.
    window.addEventListener("keydown", onKey, true);
    window.addEventListener("keydown", followAutomaticEntry, true);
    window.addEventListener("click", followAutomaticEntry, true);
    return () => {
      window.removeEventListener("popstate", onPop);
      window.removeEventListener("keydown", onKey, true);
      window.removeEventListener("keydown", followAutomaticEntry, true);
      window.removeEventListener("click", followAutomaticEntry, true);
    };
  }, []);
}
