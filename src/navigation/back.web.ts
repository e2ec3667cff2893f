import { useEffect } from "react";

import { back, escape, getTree } from "./nav";
import { closable } from "./tree";

const position = (): number => window.history.state?.nav ?? 0;

/** Where the browser stands; a reload keeps its place in the history. */
let at = position();

function reach(steps: number) {
  while (at < steps) window.history.pushState({ nav: ++at }, "");
}

/**
 * The browser's back button: one entry of its history for each thing that can be closed. The address stays as
 * it is. What the app closes by itself leaves its entries behind, to be used again or skipped.
 */
export function useBackSteps(steps: number) {
  useEffect(() => reach(steps), [steps]);

  useEffect(() => {
    const onPop = () => {
      const forward = position() > at;
      at = position();
      if (forward) return;
      if (back()) reach(closable(getTree()));
      else window.history.go(-at - 1);
    };
    // To an input method the key means something else.
    const onKey = ({ key, isComposing }: KeyboardEvent) => {
      if (key === "Escape" && !isComposing) escape();
    };
    window.addEventListener("popstate", onPop);
    window.addEventListener("keydown", onKey);
    return () => {
      window.removeEventListener("popstate", onPop);
      window.removeEventListener("keydown", onKey);
    };
  }, []);
}
