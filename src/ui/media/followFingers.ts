import type { RefObject } from "react";
import { Animated } from "react-native";
import type { GestureResponderEvent } from "react-native";

import {
  fillingScale,
  fitInto,
  keepInside,
  pageAfterDrag,
  pinch,
  toggleZoom,
  UNZOOMED,
} from "./galleryMotion";
import type { Place, Size, Zoom } from "./galleryMotion";

/** A shorter way is a tap. */
const SLOP = 8;
const DOUBLE_TAP_MS = 250;
const SETTLE_MS = 220;
const CLOSING_WAY = 150;

export interface GalleryPage extends Partial<Size> {
  key: string;
  /** Fingers enlarge it; a tap or a swipe up or down leaves the gallery. */
  isPicture: boolean;
}

export interface GalleryView {
  pages: GalleryPage[];
  index: number;
  size: Size;
  /** The offset at which the current page is in view. */
  rest: number;
  step: number;
  onSettle: (key: string) => void;
  onClose: () => void;
}

interface Touch {
  mode: "tap" | "page" | "leave" | "pinch";
  start: Place;
  last: Place & { at: number };
  /** Sideways, in points per ms. */
  speed: number;
  /** How far the pages were from their place when the finger caught them. */
  caught: number;
  /** The enlargement at the start. */
  zoom: Zoom;
  distance: number;
}

/** Turns touches into motion, past React: only a change of page draws anything anew. */
export function followFingers(view: RefObject<GalleryView | null>) {
  const motion = {
    offset: new Animated.Value(0),
    scale: new Animated.Value(1),
    x: new Animated.Value(0),
    y: new Animated.Value(0),
  };
  let touch: Touch | null = null;
  let zoom = UNZOOMED;
  let closing: ReturnType<typeof setTimeout> | undefined;
  let lastTap = 0;

  const page = () => view.current!.pages[view.current!.index];
  const glide = (value: Animated.Value, toValue: number) =>
    Animated.timing(value, { toValue, duration: SETTLE_MS, useNativeDriver: true }).start();
  const setZoom = (next: Zoom, move = (value: Animated.Value, to: number) => value.setValue(to)) => {
    zoom = next;
    for (const key of ["scale", "x", "y"] as const) move(motion[key], next[key]);
  };
  const fitted = () => fitInto(view.current!.size, page());
  const inside = (next: Zoom) => keepInside(next, view.current!.size, fitted());
  const filling = () => fillingScale(view.current!.size, fitted());
  /** Seen from the middle of the page, as the enlargement is. */
  const fromMiddle = ({ x, y }: Place): Place => ({
    x: x - view.current!.size.width / 2,
    y: y - view.current!.size.height / 2,
  });

  const begin = (event: GestureResponderEvent) => {
    const { place } = read(event);
    touch = {
      mode: "tap",
      start: place,
      last: { ...place, at: Date.now() },
      speed: 0,
      caught: 0,
      zoom,
      distance: 0,
    };
    motion.offset.stopAnimation((offset) => {
      if (touch) touch.caught = offset - view.current!.rest;
    });
  };

  const move = (event: GestureResponderEvent) => {
    if (!touch) return;
    const { place, distance } = read(event);
    if (distance && page()?.isPicture) {
      if (touch.mode !== "pinch") touch = { ...touch, mode: "pinch", start: place, distance, zoom };
      const ratio = distance / touch.distance;
      setZoom(pinch(touch.zoom, fromMiddle(touch.start), fromMiddle(place), ratio, filling()));
      return;
    }
    // One of two fingers has left: the other moves on from where it is.
    if (touch.mode === "pinch") touch = { ...touch, mode: "page", start: place, zoom: inside(zoom) };
    const way = { x: place.x - touch.start.x, y: place.y - touch.start.y };
    if (touch.mode === "tap") {
      if (Math.hypot(way.x, way.y) < SLOP) return;
      touch.mode = zoom.scale > 1 || Math.abs(way.x) > Math.abs(way.y) ? "page" : "leave";
    }
    const at = Date.now();
    if (at > touch.last.at) {
      touch.speed = 0.4 * touch.speed + (0.6 * (place.x - touch.last.x)) / (at - touch.last.at);
    }
    touch.last = { ...place, at };
    if (touch.mode === "leave") {
      if (page()?.isPicture) motion.y.setValue(way.y);
      return;
    }
    // An enlarged picture moves up to its edge, and then the pages do.
    const wanted = { ...touch.zoom, x: touch.zoom.x + way.x, y: touch.zoom.y + way.y };
    setZoom(touch.zoom.scale > 1 ? inside(wanted) : UNZOOMED);
    const { pages, index, rest } = view.current!;
    const over = touch.caught + wanted.x - zoom.x;
    motion.offset.setValue(rest + (pages[index + (over < 0 ? 1 : -1)] ? over : over / 3));
  };

  const settle = (by: -1 | 0 | 1) => {
    const { pages, index, rest, step, onSettle } = view.current!;
    const next = by ? pages[index + by] : undefined;
    glide(motion.offset, next ? rest - by * step : rest);
    // Also at an end: a load that failed there gets another chance.
    if (by) onSettle((next ?? pages[index]!).key);
    if (next) setZoom(UNZOOMED);
  };

  const end = () => {
    if (!touch) return;
    const { mode, start, last, speed, caught, zoom: from } = touch;
    touch = null;
    if (mode === "pinch") setZoom(inside(zoom), glide);
    else if (mode === "page") {
      const over = caught + from.x + last.x - start.x - zoom.x;
      const isResting = Date.now() - last.at > 80;
      settle(pageAfterDrag(over, isResting ? 0 : speed, view.current!.size.width));
    } else if (mode === "leave") {
      if (page()?.isPicture && Math.abs(last.y - start.y) > CLOSING_WAY) view.current!.onClose();
      else glide(motion.y, 0);
    } else {
      if (caught) settle(0);
      tap(fromMiddle(start));
    }
  };

  const tap = (at: Place) => {
    if (!page()?.isPicture) return;
    const isDouble = Date.now() - lastTap < DOUBLE_TAP_MS;
    lastTap = isDouble ? 0 : Date.now();
    clearTimeout(closing);
    if (isDouble) setZoom(inside(toggleZoom(zoom, at, filling())), glide);
    else closing = setTimeout(() => view.current!.onClose(), DOUBLE_TAP_MS);
  };

  return {
    motion,
    settle,
    stop: () => clearTimeout(closing),
    handlers: {
      onStartShouldSetResponder: () => true,
      onMoveShouldSetResponder: () => true,
      onResponderGrant: begin,
      onResponderMove: move,
      onResponderRelease: end,
      onResponderTerminate: () => {
        touch = null;
        settle(0);
      },
    },
  };
}

/** The finger's place, or the middle between two fingers and their distance. */
function read({ nativeEvent }: GestureResponderEvent): { place: Place; distance: number } {
  // A mouse has no touches.
  const [a = nativeEvent, b] = nativeEvent.touches ?? [];
  if (!b) return { place: { x: a.pageX, y: a.pageY }, distance: 0 };
  return {
    place: { x: (a.pageX + b.pageX) / 2, y: (a.pageY + b.pageY) / 2 },
    distance: Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY),
  };
}
