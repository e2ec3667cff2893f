import type { RefObject } from "react";
import { Animated, Platform } from "react-native";
import type { GestureResponderEvent, ViewInstance } from "react-native";

import { pageAfterDrag } from "./galleryMotion";
import type { Place, Size, Zoom } from "./galleryMotion";
import { animateTo, makePageMotion } from "./pageMotion";
import type { GalleryPage, PageMotion } from "./pageMotion";

/** A touch that moves less than this is a tap. */
const SLOP = 8;
const DOUBLE_TAP_MS = 250;
/** A finger that rests longer than this before it is lifted ends the drag without momentum. */
const REST_MS = 80;
const CLOSE_DISTANCE = 150;

export interface GalleryView {
  frame: ViewInstance | null;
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
  /** "upright": the finger first moved up or down. This turns no page, but moves a picture or closes the gallery. */
  mode: "tap" | "page" | "upright" | "pinch";
  start: Place;
  last: Place & { at: number };
  /** In points per ms. */
  speed: Place;
  /** How far the pages were from their resting place when the finger stopped them. */
  startOffset: number;
  /** The zoom of the picture when the mode began. */
  zoom: Zoom;
  distance: number;
  /** Whether the touch stopped a moving picture. Such a tap does not close the gallery. */
  stoppedMotion: boolean;
}

/** Turns touches into motion without React state: only a change of the page causes a render. */
export function makeGalleryGestures(view: RefObject<GalleryView | null>) {
  const offset = new Animated.Value(0);
  const motions = new Map<string, PageMotion>();
  /** The position of the gallery on the page, from which touches are counted. It is not 0 in wide browser windows. */
  let origin: Place = { x: 0, y: 0 };
  let touch: Touch | null = null;
  /** Where the finger was put down, which may be on a button of a video. */
  let pressed: Place = { x: 0, y: 0 };
  let closeTimer: ReturnType<typeof setTimeout> | undefined;
  let lastTap = 0;

  const motionOf = (page: GalleryPage, size: Size) => {
    const motion = motions.get(page.key) ?? makePageMotion(page, size);
    motions.set(page.key, motion);
    return motion;
  };
  const getCurrentMotion = () => motionOf(view.current!.pages[view.current!.index]!, view.current!.size);
  /** Converts a place to be relative to the page's center, around which pictures are enlarged. */
  const relativeToCenter = ({ x, y }: Place): Place => ({
    x: x - origin.x - view.current!.size.width / 2,
    y: y - origin.y - view.current!.size.height / 2,
  });

  const updateOrigin = () => {
    const { frame } = view.current!;
    // In browsers, measure() calls back in a timer, which can come later than the end of a double click.
    if (Platform.OS === "web") origin = frame!.getBoundingClientRect();
    else frame?.measure((_x, _y, _width, _height, x, y) => (origin = { x, y }));
  };

  const begin = (event: GestureResponderEvent) => {
    const { place } = readTouch(event);
    const picture = getCurrentMotion();
    updateOrigin();
    touch = {
      mode: "tap",
      start: place,
      last: { ...place, at: Date.now() },
      speed: { x: 0, y: 0 },
      startOffset: 0,
      zoom: picture.getZoom(),
      distance: 0,
      stoppedMotion: picture.halt(),
    };
    offset.stopAnimation((value) => {
      if (touch) touch.startOffset = value - view.current!.rest;
    });
  };

  const move = (event: GestureResponderEvent) => {
    if (!touch) return;
    const { place, distance } = readTouch(event);
    const picture = getCurrentMotion();
    const { isPicture } = picture.page;
    const zoom = picture.getZoom();
    if (distance && isPicture) {
      if (touch.mode !== "pinch") touch = { ...touch, mode: "pinch", start: place, distance, zoom };
      picture.pinch(
        touch.zoom,
        relativeToCenter(touch.start),
        relativeToCenter(place),
        distance / touch.distance,
      );
      return;
    }
    // One of the two fingers was lifted: the drag continues from where the other finger is.
    if (touch.mode === "pinch") {
      picture.moveTo(zoom);
      touch = { ...touch, mode: "page", start: place, zoom: picture.getZoom() };
    }
    const delta = { x: place.x - touch.start.x, y: place.y - touch.start.y };
    if (touch.mode === "tap") {
      if (Math.hypot(delta.x, delta.y) < SLOP) return;
      touch = { ...touch, mode: Math.abs(delta.x) > Math.abs(delta.y) ? "page" : "upright", zoom };
    }
    touch = { ...touch, ...trackFinger(touch, place) };
    if (touch.mode === "upright" && !picture.isEnlarged()) {
      if (isPicture) picture.drawn.y.setValue(delta.y);
      return;
    }
    // A drag moves an enlarged picture up to its edge, and then the pages.
    const target = { x: touch.zoom.x + delta.x, y: touch.zoom.y + delta.y };
    picture.moveTo(target);
    if (touch.mode === "upright") return;
    const { pages, index, rest } = view.current!;
    const overflow = touch.startOffset + target.x - picture.getZoom().x;
    offset.setValue(rest + (pages[index + (overflow < 0 ? 1 : -1)] ? overflow : overflow / 3));
  };

  const settle = (direction: -1 | 0 | 1) => {
    const { pages, index, rest, step, onSettle } = view.current!;
    const next = direction ? pages[index + direction] : undefined;
    animateTo(offset, next ? rest - direction * step : rest).start(({ finished }) => {
      // Resets the other pages, so that the user finds them as they first appeared.
      if (finished && view.current)
        for (const motion of motions.values()) if (motion !== getCurrentMotion()) motion.open();
    });
    // Also called when there is no next page: a failed load of more pages is retried this way.
    if (direction) onSettle((next ?? pages[index]!).key);
  };

  const end = () => {
    if (!touch) return;
    const { mode, start, last, startOffset, zoom, stoppedMotion } = touch;
    const picture = getCurrentMotion();
    const speed = Date.now() - last.at > REST_MS ? { x: 0, y: 0 } : touch.speed;
    touch = null;
    const overflow = mode === "page" ? startOffset + zoom.x + last.x - start.x - picture.getZoom().x : 0;
    const direction = overflow ? pageAfterDrag(overflow, speed.x, view.current!.size.width) : 0;
    if (overflow || startOffset) settle(direction);
    if (mode === "tap") tap(relativeToCenter(start), stoppedMotion);
    else if (mode === "pinch") picture.snapBack();
    else if (picture.isEnlarged()) {
      if (!direction) picture.coast(speed);
    } else if (mode === "upright") {
      if (picture.page.isPicture && Math.abs(last.y - start.y) > CLOSE_DISTANCE) view.current!.onClose();
      else picture.snapBack();
    }
  };

  const tap = (at: Place, stoppedMotion: boolean) => {
    if (!getCurrentMotion().page.isPicture) return;
    const isDouble = Date.now() - lastTap < DOUBLE_TAP_MS;
    lastTap = isDouble ? 0 : Date.now();
    clearTimeout(closeTimer);
    if (isDouble) getCurrentMotion().toggle(at);
    else if (!stoppedMotion) closeTimer = setTimeout(() => view.current!.onClose(), DOUBLE_TAP_MS);
  };

  return {
    offset,
    motionOf,
    settle,
    /** Scrolls an enlarged picture by mouse wheel or arrow keys. */
    scroll({ x, y }: Place) {
      const picture = getCurrentMotion();
      picture.halt();
      picture.moveTo({ x: picture.getZoom().x - x, y: picture.getZoom().y - y });
    },
    /** Lays out all pages again after their size has changed, for example because the phone was rotated. */
    relayout() {
      const { rest, size } = view.current!;
      offset.setValue(rest);
      for (const motion of motions.values()) motion.open(size);
    },
    stop: () => clearTimeout(closeTimer),
    handlers: {
      onStartShouldSetResponderCapture: (event: GestureResponderEvent) => {
        pressed = readTouch(event).place;
        return false;
      },
      onStartShouldSetResponder: () => true,
      // Phones report the slightest movement. It must not take a tap away from the button below the finger.
      onMoveShouldSetResponderCapture: (event: GestureResponderEvent) => {
        const { x, y } = readTouch(event).place;
        return Math.hypot(x - pressed.x, y - pressed.y) >= SLOP;
      },
      onResponderGrant: begin,
      onResponderMove: move,
      onResponderRelease: end,
      onResponderTerminate: () => {
        touch = null;
        getCurrentMotion().snapBack();
        settle(0);
      },
    },
  };
}

/** Returns the place of the finger. For two fingers, returns the point midway between them, and their distance. */
function readTouch({ nativeEvent }: GestureResponderEvent): { place: Place; distance: number } {
  // A mouse has no touches.
  const [a = nativeEvent, b] = nativeEvent.touches ?? [];
  if (!b) return { place: { x: a.pageX, y: a.pageY }, distance: 0 };
  return {
    place: { x: (a.pageX + b.pageX) / 2, y: (a.pageY + b.pageY) / 2 },
    distance: Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY),
  };
}

/** Returns the place and the speed of the finger. The latest part of its movement counts most for the speed. */
function trackFinger({ last, speed }: Touch, place: Place): Pick<Touch, "last" | "speed"> {
  const at = Date.now();
  const mean = (key: keyof Place) =>
    at > last.at ? 0.4 * speed[key] + (0.6 * (place[key] - last[key])) / (at - last.at) : speed[key];
  return { last: { ...place, at }, speed: { x: mean("x"), y: mean("y") } };
}
