import { useEffect, useState } from "react";
import type { ReactNode } from "react";

import { MOTION_MS, MotionView } from "./MotionView";
import type { Motion } from "./MotionView";

export interface PileItem {
  id: string;
  motion: Motion;
  /** Nothing of it can be seen, since a later item covers it. */
  covered: boolean;
  content: ReactNode;
}

/** Full-size views on top of each other. One that leaves is drawn until its transition is over. */
export function Pile({ items }: { items: PileItem[] }) {
  const [previous, setPrevious] = useState(items);
  const [leaving, setLeaving] = useState<PileItem[]>([]);
  if (previous !== items) {
    setPrevious(items);
    const gone = previous.filter((old) => !old.covered && !items.some((item) => item.id === old.id));
    if (gone.length > 0) setLeaving([...leaving, ...gone]);
  }

  // By the clock: animations do not report their end while the app is in the background.
  useEffect(() => {
    if (leaving.length === 0) return;
    const timer = setTimeout(() => setLeaving([]), MOTION_MS);
    return () => clearTimeout(timer);
  }, [leaving]);

  // One list, so that a view keeps its state when it starts to leave.
  return [
    ...items.map(({ id, motion, covered, content }, i) => (
      <MotionView key={id} motion={motion} hidden={covered && "later"} blocked={i < items.length - 1}>
        {content}
      </MotionView>
    )),
    ...leaving.map(({ id, motion, content }) => (
      <MotionView key={id} motion={motion} leaving>
        {content}
      </MotionView>
    )),
  ];
}
