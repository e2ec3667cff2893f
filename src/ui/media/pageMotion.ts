import { Animated, Easing } from "react-native";

import { closeUpScale, keepInside, openingZoom, pinch, toggleZoom, UNZOOMED } from "./galleryMotion";
import type { Place, Size, Zoom } from "./galleryMotion";

const SETTLE_MS = 220;
/** For so long a thrown picture would go on at the finger's speed. It gets slower, and needs three times that. */
const COAST_MS = 400;

export interface GalleryPage extends Partial<Size> {
  key: string;
  /** Fingers enlarge it; a tap or a swipe up or down leaves the gallery. */
  isPicture: boolean;
}

export const animateTo = (value: Animated.Value, toValue: number) =>
  Animated.timing(value, { toValue, duration: SETTLE_MS, useNativeDriver: true });

export type PageMotion = ReturnType<typeof makePageMotion>;

/** How one page of a gallery lies there: `zoom` is where it comes to rest, `drawn` where it is seen. */
export function makePageMotion(page: GalleryPage, firstSize: Size) {
  let size = firstSize;
  let zoom = UNZOOMED;
  /** Where a thrown picture is by now. Phones would tell it only after the finger that stops it has gone on. */
  let thrown: Record<keyof Place, () => number> | null = null;
  const drawn = { scale: new Animated.Value(1), x: new Animated.Value(0), y: new Animated.Value(0) };

  const setZoom = (next: Zoom) => {
    thrown = null;
    zoom = next;
    for (const key of ["scale", "x", "y"] as const) drawn[key].setValue(next[key]);
  };
  const inside = (next: Zoom) => keepInside(next, size, page);
  const glideTo = (next: Zoom) => {
    thrown = null;
    zoom = inside(next);
    for (const key of ["scale", "x", "y"] as const) animateTo(drawn[key], zoom[key]).start();
  };
  let opening: Zoom | undefined;
  /** As the page looks to who comes to it. */
  const open = (on = size) => {
    const isUntouched = zoom === opening && on === size;
    if (isUntouched) return;
    size = on;
    opening = page.isPicture ? openingZoom(size, page) : UNZOOMED;
    setZoom(opening);
  };
  open();

  return {
    page,
    drawn,
    open,
    getZoom: () => zoom,
    isEnlarged: () => zoom.scale > 1,
    /** Two fingers may take the picture beyond its edges, and it comes back when they leave. */
    pinch: (from: Zoom, start: Place, now: Place, ratio: number) =>
      setZoom(pinch(from, start, now, ratio, closeUpScale(size, page))),
    /** Moves an enlarged picture up to its edges. */
    moveTo: (place: Place) => setZoom(inside({ ...zoom, ...place })),
    comeBack: () => glideTo(zoom),
    toggle: (at: Place) => glideTo(toggleZoom(zoom, at, closeUpScale(size, page))),
    /** Lets an enlarged picture go on for a while, as a list does. */
    coast(speed: Place) {
      const from = zoom;
      const began = Date.now();
      const to = inside({ ...from, x: from.x + speed.x * COAST_MS, y: from.y + speed.y * COAST_MS });
      const start = (key: keyof Place) => {
        const way = to[key] - from[key];
        const duration = (3 * Math.abs(way)) / Math.abs(speed[key] || 1);
        const easing = Easing.out(Easing.cubic);
        Animated.timing(drawn[key], { toValue: to[key], duration, easing, useNativeDriver: true }).start();
        return () => to[key] - way * Math.max(0, 1 - (Date.now() - began) / (duration || 1)) ** 3;
      };
      zoom = to;
      thrown = { x: start("x"), y: start("y") };
    },
    /** Tells whether the picture was still going on. */
    halt() {
      const rest = zoom;
      if (thrown) setZoom({ ...zoom, x: thrown.x(), y: thrown.y() });
      return zoom.x !== rest.x || zoom.y !== rest.y;
    },
  };
}
