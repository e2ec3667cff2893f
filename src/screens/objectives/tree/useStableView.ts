import { useLayoutEffect, useRef } from "react";

import { findFirst, keepInPlace, locate, openAt, type Size } from "./frame";
import type { Direction, TreeLayout } from "./treeLayout";
import type { Viewport } from "./viewport";

interface Shown {
  /** Identifies the tree. A different tree is shown from its start. */
  of: string;
  area: Size;
  layout: TreeLayout;
  direction: Direction;
}

/** Keeps the same objectives in view when the tree or the area around it changes. */
export function useStableView(viewport: Viewport, shown: Shown, selected: string, used: string) {
  const { area, layout } = shown;
  const last = useRef<Shown>(undefined);
  useLayoutEffect(() => {
    if (!shown.area.width || !shown.layout.places.size) return;
    const before = last.current;
    last.current = shown;
    viewport.set(follow(viewport, before, shown));
  });

  // Shows the node that is being named, also when the keyboard shrinks the view, or the node whose bar has opened.
  useLayoutEffect(
    () => viewport.set(locate(viewport.get(), area, layout.places.get(used))),
    [viewport, used, area, layout],
  );
  // A new objective is selected before it is in the tree.
  const seen = useRef("");
  useLayoutEffect(() => {
    const place = layout.places.get(selected);
    if (place && seen.current !== selected) viewport.set(locate(viewport.get(), area, place));
    if (place || !selected) seen.current = selected;
  });
}

function follow(viewport: Viewport, before: Shown | undefined, { of, area, layout, direction }: Shown) {
  const frame = viewport.get();
  if (before?.of !== of) {
    const [first] = layout.places.values();
    return openAt(area, first!, 1);
  }
  if (before.direction !== direction) {
    const seen = findFirst(frame, area, before.layout);
    const [first] = layout.places.values();
    return openAt(area, (seen && layout.places.get(seen.key)) ?? first!, frame.zoom);
  }
  return before.layout === layout
    ? frame
    : keepInPlace(frame, area, before.layout, layout, viewport.getTouched());
}
