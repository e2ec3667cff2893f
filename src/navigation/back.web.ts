import { useEffect, useSyncExternalStore } from "react";

import { isDialogOpen, watchDialogs } from "./Dialogs";
import { back, escape, getTree, watchTree } from "./nav";
import { countClosable, topEntry } from "./tree";

const position = (): number => window.history.state?.nav ?? 0;

/** Where the browser stands; a reload keeps its place in the history. */
let at = position();

function reach(steps: number) {
  while (at < steps) window.history.pushState({ nav: ++at }, "");
}

function watch(watcher: () => void) {
  const stops = [watchTree(watcher), watchDialogs(watcher)];
  return () => stops.forEach((stop) => stop());
}

/** What "back" can close; at least one while a question is open, or would be asked before the user leaves. */
function countSteps() {
  const tree = getTree();
  const [root] = tree.layers;
  const asked = [...tree.overlays, ...(root ? [topEntry(root)] : [])].some(({ guarded }) => guarded);
  return Math.max(countClosable(tree), asked || isDialogOpen() ? 1 : 0);
}

/**
 * The browser's back button: one entry of its history for each thing that can be closed. The address stays as
 * it is. What the app closes by itself leaves its entries behind, to be used again or skipped.
 */
export function useBackButton() {
  const steps = useSyncExternalStore(watch, countSteps, countSteps);
  useEffect(() => reach(steps), [steps]);

  useEffect(() => {
    const onPop = () => {
      const forward = position() > at;
      at = position();
      if (forward) return;
      if (back()) reach(countSteps());
      else window.history.go(-at - 1);
    };
    // To an input method the key means something else.
    const onKey = (event: KeyboardEvent) => {
      if (event.key === "Escape" && !event.isComposing && escape()) event.stopPropagation();
    };
    window.addEventListener("popstate", onPop);
    // On the way down: text fields keep their keys to themselves.
    window.addEventListener("keydown", onKey, true);
    return () => {
      window.removeEventListener("popstate", onPop);
      window.removeEventListener("keydown", onKey, true);
    };
  }, []);
}
