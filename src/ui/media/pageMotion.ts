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

export const glide = (value: Animated.Value, toValue: number) =>
  Animated.timing(value, { toValue, duration: SETTLE_MS, useNativeDriver: true });

export type PageMotion = ReturnType<typeof makePageMotion>;

/** How one page of a gallery lies there: `zoom` is where it comes to rest, `drawn` where it is seen. */
export function makePageMotion(page: GalleryPage, firstSize: Size) {
  let size = firstSize;
  let zoom = UNZOOMED;
  let coastsUntil = 0;
  const drawn = { scale: new Animated.Value(1), x: new Animated.Value(0), y: new Animated.Value(0) };

  const setZoom = (next: Zoom) => {
    zoom = next;
    for (const key of ["scale", "x", "y"] as const) drawn[key].setValue(next[key]);
  };
  const inside = (next: Zoom) => keepInside(next, size, page);
  const glideTo = (next: Zoom) => {
    zoom = inside(next);
    for (const key of ["scale", "x", "y"] as const) glide(drawn[key], zoom[key]).start();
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
      zoom = inside({ ...from, x: from.x + speed.x * COAST_MS, y: from.y + speed.y * COAST_MS });
      for (const key of ["x", "y"] as const) {
        const toValue = zoom[key];
        const duration = (3 * Math.abs(toValue - from[key])) / Math.abs(speed[key] || 1);
        coastsUntil = Math.max(coastsUntil, Date.now() + duration);
        const easing = Easing.out(Easing.cubic);
        Animated.timing(drawn[key], { toValue, duration, easing, useNativeDriver: true }).start();
      }
    },
    /** Tells whether the picture was still going on. */
    halt() {
      if (Date.now() >= coastsUntil) return false;
      coastsUntil = 0;
      for (const key of ["x", "y"] as const)
        drawn[key].stopAnimation((value) => (zoom = { ...zoom, [key]: value }));
      return true;
    },
  };
}
