import { useEffect, useLayoutEffect, useRef, type RefObject } from "react";

import { getTree } from "./nav";
import { countClosable } from "./tree";

/** The element that has just lost the focus, because the current render covered, hid or removed it. */
let blurredElement: Element | null = null;

function setBlurredElement(element: Element | null) {
  blurredElement = element;
  // By then, a view that opens in the same render has read it.
  queueMicrotask(() => (blurredElement = null));
}

const isTab = (element: Element | null) => element?.getAttribute("role") === "tab";

function giveFocus(element: HTMLElement) {
  // Headings and dialogs get the focus for screen readers, which needs this attribute. The Tab key skips them.
  if (element.tabIndex < 0) element.tabIndex = -1;
  // The browser must not scroll to a view that is still sliding in.
  element.focus({ preventScroll: true });
}

/**
 * Focuses the first dialog, heading or menu item. Until one is loaded the view itself has the focus, unless the user
 * moves it.
 */
function focusFirstElement(view: HTMLElement): () => void {
  const tryFocus = () => {
    const start = view.querySelector<HTMLElement>("[role$=dialog], [role=menuitem], [role=heading]");
    if (start) giveFocus(start);
    return start !== null;
  };
  if (tryFocus()) return () => {};
  giveFocus(view);
  const observer = new MutationObserver(() => {
    if (document.activeElement !== view || tryFocus()) observer.disconnect();
  });
  observer.observe(view, { childList: true, subtree: true });
  return () => observer.disconnect();
}

/**
 * Moves the focus of a view that becomes inert, because browsers only drop it: to the start of the view that has
 * opened, and back to the same element when the view can be reached again.
 */
export function useFocusTransfer(ref: RefObject<HTMLElement | null>, inert: boolean) {
  const lastFocused = useRef<HTMLElement | null>(null);
  useLayoutEffect(() => {
    if (inert) return;
    const view = ref.current!;
    const stopObserving = takeFocus(view, lastFocused.current);
    // Runs when the view is covered, hidden or removed, before the view that replaces it looks for the focus.
    return () => {
      stopObserving?.();
      const focused = document.activeElement as HTMLElement | null;
      const isInside = view.contains(focused);
      lastFocused.current = isInside ? focused : null;
      // The body has the focus after Enter has blurred a field, or when the pressed element is already removed.
      if (isInside || focused === document.body) setBlurredElement(focused);
    };
  }, [ref, inert]);
}

function takeFocus(view: HTMLElement, previousElement: HTMLElement | null) {
  if (view.contains(document.activeElement)) return;
  // Each tab page draws its own tab bar, as its last element, so the last selected tab is the one in the bar.
  const tabs = isTab(blurredElement) && view.querySelectorAll<HTMLElement>("[role=tab][aria-selected=true]");
  if (tabs && tabs.length) return giveFocus(tabs[tabs.length - 1]!);
  if (previousElement?.isConnected) return giveFocus(previousElement);
  if (blurredElement) return focusFirstElement(view);
}

/** Browsers press only native buttons by key. React Native for Web ignores texts and, for most roles, the space bar. */
const OTHER_BUTTONS =
  ":is(div, span):is([role=button], [role=link], [role=checkbox], [role=radio], [role=menuitem], [role=tab])";

/** The time of the latest Enter, and the number of screens that were open then. */
let lastEnter = { time: 0, open: 0 };

/**
 * Whether the Enter just before has closed a screen, as when it saves a name. This one would press the row that opened
 * the screen. A text field still gets it, so that a message can be sent at once.
 */
function isSecondEnter({ key, timeStamp: time, target }: KeyboardEvent) {
  if (key !== "Enter") {
    // After another key, such as Tab, the next Enter is intended.
    lastEnter.time = 0;
    return false;
  }
  const open = countClosable(getTree());
  if (open < lastEnter.open && time - lastEnter.time < 500)
    return !(target as Element).matches("input, textarea");
  lastEnter = { time, open };
  return false;
}

const steps: Partial<Record<string, number>> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };

/**
 * Makes Enter and the space bar press the focused element, and the arrow keys move through menus and tabs. When a
 * button inside a focused view is pressed, the view loses the focus first.
 */
export function useKeyboardNavigation() {
  useEffect(() => {
    // The browser would move the focus a moment later, which ends the press.
    const onPress = ({ target }: PointerEvent) => {
      const focused = document.activeElement as HTMLElement | null;
      if (focused === target || !focused?.contains(target as Node)) return;
      if (focused !== (target as Element).closest("[tabindex]")) focused.blur();
    };
    // In the capture phase, because an element around a link would otherwise handle the key.
    const onPressKey = (event: KeyboardEvent) => {
      const target = event.target as HTMLElement;
      const isIgnored = isSecondEnter(event);
      const isPress = (event.key === "Enter" || event.key === " ") && target.matches(OTHER_BUTTONS);
      if (!isIgnored && !isPress) return;
      event.preventDefault();
      event.stopPropagation();
      if (!isIgnored && !event.repeat) target.click();
    };
    const onKey = (event: KeyboardEvent) => {
      const step = steps[event.key];
      const target = event.target as Element;
      const group = step && target.closest("[role=menu], [role=tablist]");
      if (!group || !/^(menuitem|tab)$/.test(target.getAttribute("role") ?? "")) return;
      const items = Array.from(group.querySelectorAll<HTMLElement>("[role=menuitem], [role=tab]"));
      const next = items[(items.indexOf(target as HTMLElement) + step + items.length) % items.length];
      event.preventDefault();
      next?.focus();
    };
    window.addEventListener("keydown", onPressKey, true);
    window.addEventListener("keydown", onKey);
    window.addEventListener("pointerdown", onPress, true);
    return () => {
      window.removeEventListener("keydown", onPressKey, true);
      window.removeEventListener("keydown", onKey);
      window.removeEventListener("pointerdown", onPress, true);
    };
  }, []);
}
