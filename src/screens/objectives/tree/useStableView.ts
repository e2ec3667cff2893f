import { useLayoutEffect, useRef } from "react";

import { findFirstVisible, keepInPlace, scrollIntoView, getStartFrame, type Size } from "./frame";
import type { Direction, TreeLayout } from "./treeLayout";
import type { Viewport } from "./viewport";

interface Shown {
  /** Identifies the tree. A different tree is shown from its start. */
  treeKey: string;
  area: Size;
  layout: TreeLayout;
  direction: Direction;
}

/** Keeps the same objectives in view when the tree or the area around it changes. */
export function useStableView(viewport: Viewport, shown: Shown, selected: string, activeKey: string) {
  const { area, layout } = shown;
  const last = useRef<Shown>(undefined);
  useLayoutEffect(() => {
    if (!shown.area.width || !shown.layout.places.size) return;
    const before = last.current;
    last.current = shown;
    viewport.set(getNextFrame(viewport, before, shown));
  });

  // Shows the node that is being named, also when the keyboard shrinks the view, or the node whose bar has opened.
  useLayoutEffect(
    () => viewport.set(scrollIntoView(viewport.get(), area, layout.places.get(activeKey))),
    [viewport, activeKey, area, layout],
  );
  // A new objective is selected before it is in the tree.
  const lastShownKey = useRef("");
  useLayoutEffect(() => {
    const place = layout.places.get(selected);
    if (place && lastShownKey.current !== selected) viewport.set(scrollIntoView(viewport.get(), area, place));
    if (place || !selected) lastShownKey.current = selected;
  });
}

function getNextFrame(
  viewport: Viewport,
  before: Shown | undefined,
  { treeKey, area, layout, direction }: Shown,
) {
  const frame = viewport.get();
  if (before?.treeKey !== treeKey) {
    const [first] = layout.places.values();
    return getStartFrame(area, first!, 1);
  }
  if (before.direction !== direction) {
    const firstVisible = findFirstVisible(frame, area, before.layout);
    const [first] = layout.places.values();
    return getStartFrame(area, (firstVisible && layout.places.get(firstVisible.key)) ?? first!, frame.zoom);
  }
  return before.layout === layout
    ? frame
    : keepInPlace(frame, area, before.layout, layout, viewport.getAnchor());
}
