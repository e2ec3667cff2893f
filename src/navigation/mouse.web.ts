import { useEffect } from "react";

import { BACKDROP } from "./ColumnMargin";
import { getTree } from "./nav";
import { countClosable } from "./tree";

/** Makes the whole app react to the mouse as people expect it in a browser. */
export function useMouse() {
  useEffect(() => {
    const listeners = new AbortController();
    const { signal } = listeners;
    window.addEventListener("wheel", scrollSideways, { passive: true, signal });
    for (const type of ["mousedown", "click"] as const)
      window.addEventListener(type, ignoreSecondClick, { capture: true, signal });
    window.addEventListener("contextmenu", closeMenu, { signal });
    return () => listeners.abort();
  }, []);
}

const scrolls = (overflow: string) => overflow === "auto" || overflow === "scroll";

/**
 * Lets the wheel scroll a row sideways where nothing can be scrolled up or down, because most mice have only one wheel.
 * Pages that snap into place are left alone.
 */
function scrollSideways({ target, deltaX, deltaY, ctrlKey, shiftKey, defaultPrevented }: WheelEvent) {
  // With Shift, browsers scroll sideways by themselves.
  if (deltaX || ctrlKey || shiftKey || defaultPrevented) return;
  let row: Element | undefined;
  for (let element = target as Element | null; element; element = element.parentElement) {
    const isHigh = element.scrollHeight > element.clientHeight;
    const isWide = !row && element.scrollWidth > element.clientWidth;
    if (!isHigh && !isWide) continue;
    const { overflowX, overflowY, scrollSnapType } = getComputedStyle(element);
    if (isHigh && scrolls(overflowY)) return;
    if (isWide && scrolls(overflowX) && scrollSnapType === "none") row = element;
  }
  row?.scrollBy({ left: deltaY });
}

/** The number of open screens and menus at the first click of the latest series. */
let openBefore = 0;

/** Ignores the second click of a double click that has opened a screen or menu: it would press what is there now. */
function ignoreSecondClick(event: MouseEvent) {
  const open = countClosable(getTree());
  // `detail` counts the clicks of a series. Clicks by keyboard have 0. When the first `click` comes, the release of the
  // button may already have opened something.
  if (event.type === "mousedown" && event.detail === 1) openBefore = open;
  if (event.detail < 2 || open <= openBefore) return;
  event.preventDefault();
  event.stopPropagation();
}

/** Lets a right click beside an open menu close it, as a left click does. */
function closeMenu(event: PointerEvent) {
  const target = event.target as HTMLElement;
  if (event.pointerType === "touch" || !target.matches(BACKDROP)) return;
  event.preventDefault();
  target.click();
}
