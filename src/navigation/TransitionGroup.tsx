import { useEffect, useState } from "react";
import type { ReactNode } from "react";

import { MOTION_MS, MotionView } from "./MotionView";
import type { Motion } from "./MotionView";

export interface TransitionItem {
  id: string;
  motion: Motion;
  /** Nothing of it can be seen, since a later item covers it. */
  covered: boolean;
  content: ReactNode;
}

/** Full-size views on top of each other. One that leaves is drawn until its transition is over. */
export function TransitionGroup({ items }: { items: TransitionItem[] }) {
  const [previous, setPrevious] = useState(items);
  const [drawn, setDrawn] = useState(items);
  if (previous !== items) {
    setPrevious(items);
    setDrawn(withLeaving(items, drawn));
  }

  // By the clock: animations do not report their end while the app is in the background.
  useEffect(() => {
    if (drawn.length === items.length) return;
    const timer = setTimeout(() => setDrawn(items), MOTION_MS);
    return () => clearTimeout(timer);
  }, [drawn, items]);

  // One list, so that a view keeps its state when it starts to leave.
  return drawn.map((item) => {
    const { id, motion, covered, content } = item;
    const place = items.indexOf(item);
    return place < 0 ? (
      <MotionView key={id} motion={motion} leaving>
        {content}
      </MotionView>
    ) : (
      <MotionView key={id} motion={motion} hidden={covered && "later"} blocked={place < items.length - 1}>
        {content}
      </MotionView>
    );
  });
}

/** What leaves stays above that on which it lay. */
function withLeaving(items: TransitionItem[], drawn: TransitionItem[]) {
  const all = [...items];
  let above = 0;
  for (const old of drawn) {
    const place = all.findIndex(({ id }) => id === old.id);
    if (place >= 0) above = place + 1;
    else if (!old.covered) all.splice(above++, 0, old);
  }
  return all;
}
