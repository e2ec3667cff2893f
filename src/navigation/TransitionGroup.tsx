import { useEffect, useState } from "react";
import type { ReactNode } from "react";

import { MOTION_MS, MotionView } from "./MotionView";
import type { Motion } from "./MotionView";

export interface TransitionItem {
  id: string;
  motion: Motion;
  /** Whether a later item covers this one completely. */
  covered: boolean;
  content: ReactNode;
}

/** Draws full-size views on top of each other. A removed view is drawn until its transition is over. */
export function TransitionGroup({ items }: { items: TransitionItem[] }) {
  const [previous, setPrevious] = useState(items);
  const [drawn, setDrawn] = useState(items);
  if (previous !== items) {
    setPrevious(items);
    setDrawn(withLeaving(items, drawn));
  }

  // Uses a timer because animations do not report their end while the app is in the background.
  useEffect(() => {
    if (drawn.length === items.length) return;
    const timer = setTimeout(() => setDrawn(items), MOTION_MS);
    return () => clearTimeout(timer);
  }, [drawn, items]);

  // Leaving views stay in the same list, so that they keep their state.
  return drawn.map((item) => {
    const { id, motion, covered, content } = item;
    const index = items.indexOf(item);
    return index < 0 ? (
      <MotionView key={id} motion={motion} leaving>
        {content}
      </MotionView>
    ) : (
      <MotionView key={id} motion={motion} hidden={covered && "later"} blocked={index < items.length - 1}>
        {content}
      </MotionView>
    );
  });
}

/** Returns the items together with the leaving ones, each still above the item that it covered. */
function withLeaving(items: TransitionItem[], drawn: TransitionItem[]) {
  const all = [...items];
  let insertIndex = 0;
  for (const old of drawn) {
    const place = all.findIndex(({ id }) => id === old.id);
    if (place >= 0) insertIndex = place + 1;
    else if (!old.covered) all.splice(insertIndex++, 0, old);
  }
  return all;
}
