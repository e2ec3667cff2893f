import type { RefObject } from "react";
import { Animated } from "react-native";
import type { GestureResponderEvent, ViewInstance } from "react-native";

import { pageAfterDrag } from "./galleryMotion";
import type { Place, Size, Zoom } from "./galleryMotion";
import { animateTo, makePageMotion } from "./pageMotion";
import type { GalleryPage, PageMotion } from "./pageMotion";

/** A shorter way is a tap. */
const SLOP = 8;
const DOUBLE_TAP_MS = 250;
/** A finger that rests this long before it leaves throws nothing. */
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
  /** A finger that sets out up or down turns no page: it moves an enlarged picture, or leaves the gallery. */
  mode: "tap" | "page" | "upright" | "pinch";
  start: Place;
  last: Place & { at: number };
  /** In points per ms. */
  speed: Place;
  /** How far the pages were from their place when the finger caught them. */
  caught: number;
  /** How the picture lay when the mode began. */
  zoom: Zoom;
  distance: number;
  /** The finger has stopped a thrown picture: alone it does not close the gallery. */
  isStop: boolean;
}

/** Turns touches into motion, past React: only a change of page draws anything anew. */
export function makeGalleryGestures(view: RefObject<GalleryView | null>) {
  const offset = new Animated.Value(0);
  const motions = new Map<string, PageMotion>();
  /** The position of the gallery in the window, to which touches are relative. It is not 0 in wide browser windows. */
  let corner: Place = { x: 0, y: 0 };
  let touch: Touch | null = null;
  let closing: ReturnType<typeof setTimeout> | undefined;
  let lastTap = 0;

  const motionOf = (page: GalleryPage, size: Size) => {
    const motion = motions.get(page.key) ?? makePageMotion(page, size);
    motions.set(page.key, motion);
    return motion;
  };
  const current = () => motionOf(view.current!.pages[view.current!.index]!, view.current!.size);
  /** Seen from the middle of the page, as the enlargement is. */
  const fromMiddle = ({ x, y }: Place): Place => ({
    x: x - corner.x - view.current!.size.width / 2,
    y: y - corner.y - view.current!.size.height / 2,
  });

  const begin = (event: GestureResponderEvent) => {
    const { place } = read(event);
    const picture = current();
    view.current!.frame?.measure((_x, _y, _width, _height, x, y) => (corner = { x, y }));
    touch = {
      mode: "tap",
      start: place,
      last: { ...place, at: Date.now() },
      speed: { x: 0, y: 0 },
      caught: 0,
      zoom: picture.getZoom(),
      distance: 0,
      isStop: picture.halt(),
    };
    offset.stopAnimation((value) => {
      if (touch) touch.caught = value - view.current!.rest;
    });
  };

  const move = (event: GestureResponderEvent) => {
    if (!touch) return;
    const { place, distance } = read(event);
    const picture = current();
    const { isPicture } = picture.page;
    const zoom = picture.getZoom();
    if (distance && isPicture) {
      if (touch.mode !== "pinch") touch = { ...touch, mode: "pinch", start: place, distance, zoom };
      picture.pinch(touch.zoom, fromMiddle(touch.start), fromMiddle(place), distance / touch.distance);
      return;
    }
    // One of two fingers has left: the other moves on from where it is.
    if (touch.mode === "pinch") {
      picture.moveTo(zoom);
      touch = { ...touch, mode: "page", start: place, zoom: picture.getZoom() };
    }
    const way = { x: place.x - touch.start.x, y: place.y - touch.start.y };
    if (touch.mode === "tap") {
      if (Math.hypot(way.x, way.y) < SLOP) return;
      touch = { ...touch, mode: Math.abs(way.x) > Math.abs(way.y) ? "page" : "upright", zoom };
    }
    touch = { ...touch, ...follow(touch, place) };
    if (touch.mode === "upright" && !picture.isEnlarged()) {
      if (isPicture) picture.drawn.y.setValue(way.y);
      return;
    }
    // An enlarged picture moves up to its edge, and then the pages do.
    const wanted = { x: touch.zoom.x + way.x, y: touch.zoom.y + way.y };
    picture.moveTo(wanted);
    if (touch.mode === "upright") return;
    const { pages, index, rest } = view.current!;
    const over = touch.caught + wanted.x - picture.getZoom().x;
    offset.setValue(rest + (pages[index + (over < 0 ? 1 : -1)] ? over : over / 3));
  };

  const settle = (by: -1 | 0 | 1) => {
    const { pages, index, rest, step, onSettle } = view.current!;
    const next = by ? pages[index + by] : undefined;
    animateTo(offset, next ? rest - by * step : rest).start(({ finished }) => {
      // Who comes back to a page finds it as it was at first.
      if (finished && view.current)
        for (const motion of motions.values()) if (motion !== current()) motion.open();
    });
    // Also at an end: a load that failed there gets another chance.
    if (by) onSettle((next ?? pages[index]!).key);
  };

  const end = () => {
    if (!touch) return;
    const { mode, start, last, caught, zoom, isStop } = touch;
    const picture = current();
    const speed = Date.now() - last.at > REST_MS ? { x: 0, y: 0 } : touch.speed;
    touch = null;
    const over = mode === "page" ? caught + zoom.x + last.x - start.x - picture.getZoom().x : 0;
    const by = over ? pageAfterDrag(over, speed.x, view.current!.size.width) : 0;
    if (over || caught) settle(by);
    if (mode === "tap") tap(fromMiddle(start), isStop);
    else if (mode === "pinch") picture.comeBack();
    else if (picture.isEnlarged()) {
      if (!by) picture.coast(speed);
    } else if (mode === "upright") {
      if (picture.page.isPicture && Math.abs(last.y - start.y) > CLOSE_DISTANCE) view.current!.onClose();
      else picture.comeBack();
    }
  };

  const tap = (at: Place, isStop: boolean) => {
    if (!current().page.isPicture) return;
    const isDouble = Date.now() - lastTap < DOUBLE_TAP_MS;
    lastTap = isDouble ? 0 : Date.now();
    clearTimeout(closing);
    if (isDouble) current().toggle(at);
    else if (!isStop) closing = setTimeout(() => view.current!.onClose(), DOUBLE_TAP_MS);
  };

  return {
    offset,
    motionOf,
    settle,
    /** Moves an enlarged picture as a wheel or a key moves a page. */
    scroll({ x, y }: Place) {
      const picture = current();
      picture.halt();
      picture.moveTo({ x: picture.getZoom().x - x, y: picture.getZoom().y - y });
    },
    /** Puts everything into its place: the page has another size, as on a phone that was turned. */
    lay() {
      const { rest, size } = view.current!;
      offset.setValue(rest);
      for (const motion of motions.values()) motion.open(size);
    },
    stop: () => clearTimeout(closing),
    handlers: {
      onStartShouldSetResponder: () => true,
      onMoveShouldSetResponder: () => true,
      onResponderGrant: begin,
      onResponderMove: move,
      onResponderRelease: end,
      onResponderTerminate: () => {
        touch = null;
        current().comeBack();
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

/** Where the finger is now, and how fast: the latest part of its way counts most. */
function follow({ last, speed }: Touch, place: Place): Pick<Touch, "last" | "speed"> {
  const at = Date.now();
  const mean = (key: keyof Place) =>
    at > last.at ? 0.4 * speed[key] + (0.6 * (place[key] - last[key])) / (at - last.at) : speed[key];
  return { last: { ...place, at }, speed: { x: mean("x"), y: mean("y") } };
}
