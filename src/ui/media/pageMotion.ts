import { Animated, Easing } from "react-native";

import { closeUpScale, keepInside, openingZoom, pinch, toggleZoom, UNZOOMED } from "./galleryMotion";
import type { Place, Size, Zoom } from "./galleryMotion";

const SETTLE_MS = 220;
/** How long a released picture would keep the finger's speed. It slows down, and so takes three times as long. */
const COAST_MS = 400;

export interface GalleryPage extends Partial<Size> {
  key: string;
  /** Whether the page is a picture: it can be enlarged, and a tap or a swipe up or down on it closes the gallery. */
  isPicture: boolean;
}

export const animateTo = (value: Animated.Value, toValue: number) =>
  Animated.timing(value, { toValue, duration: SETTLE_MS, useNativeDriver: true });

export type PageMotion = ReturnType<typeof makePageMotion>;

/** Holds the zoom of one gallery page: `zoom` is where the page comes to rest, `drawn` is where it is drawn now. */
export function makePageMotion(page: GalleryPage, firstSize: Size) {
  let size = firstSize;
  let zoom = UNZOOMED;
  /** Computes where a coasting picture is now. Phones report animated values too late for the finger that stops it. */
  let coastPosition: Record<keyof Place, () => number> | null = null;
  const drawn = { scale: new Animated.Value(1), x: new Animated.Value(0), y: new Animated.Value(0) };

  const setZoom = (next: Zoom) => {
    coastPosition = null;
    zoom = next;
    for (const key of ["scale", "x", "y"] as const) drawn[key].setValue(next[key]);
  };
  const clampZoom = (next: Zoom) => keepInside(next, size, page);
  const glideTo = (next: Zoom) => {
    coastPosition = null;
    zoom = clampZoom(next);
    for (const key of ["scale", "x", "y"] as const) animateTo(drawn[key], zoom[key]).start();
  };
  let opening: Zoom | undefined;
  /** Resets the page to how it first appears. */
  const open = (newSize = size) => {
    const isUntouched = zoom === opening && newSize === size;
    if (isUntouched) return;
    size = newSize;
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
    /** Two fingers may move the picture beyond its edges. It glides back when they are lifted. */
    pinch: (from: Zoom, start: Place, now: Place, ratio: number) =>
      setZoom(pinch(from, start, now, ratio, closeUpScale(size, page))),
    /** Moves an enlarged picture up to its edges. */
    moveTo: (place: Place) => setZoom(clampZoom({ ...zoom, ...place })),
    snapBack: () => glideTo(zoom),
    toggle: (at: Place) => glideTo(toggleZoom(zoom, at, closeUpScale(size, page))),
    /** Lets an enlarged picture continue with momentum, like a scrolled list. */
    coast(speed: Place) {
      const from = zoom;
      const startedAt = Date.now();
      const to = clampZoom({ ...from, x: from.x + speed.x * COAST_MS, y: from.y + speed.y * COAST_MS });
      const animateAxis = (key: keyof Place) => {
        const distance = to[key] - from[key];
        const duration = (3 * Math.abs(distance)) / Math.abs(speed[key] || 1);
        const easing = Easing.out(Easing.cubic);
        Animated.timing(drawn[key], { toValue: to[key], duration, easing, useNativeDriver: true }).start();
        return () => to[key] - distance * Math.max(0, 1 - (Date.now() - startedAt) / (duration || 1)) ** 3;
      };
      zoom = to;
      coastPosition = { x: animateAxis("x"), y: animateAxis("y") };
    },
    /** Stops the picture, and returns whether it was still moving. */
    halt() {
      const target = zoom;
      if (coastPosition) setZoom({ ...zoom, x: coastPosition.x(), y: coastPosition.y() });
      return zoom.x !== target.x || zoom.y !== target.y;
    },
  };
}
