import { useEffect, useLayoutEffect, useRef, type RefObject } from "react";

/** What has had the focus until the change that is being drawn covered, hid or removed it. */
let lost: Element | null = null;

function lose(element: Element | null) {
  lost = element;
  // Whatever has opened in the same go knows it by then.
  queueMicrotask(() => (lost = null));
}

const isTab = (element: Element | null) => element?.getAttribute("role") === "tab";

function giveFocus(element: HTMLElement) {
  // Headings and dialogs take it for screen readers, but are no stop for the Tab key.
  if (!element.hasAttribute("tabindex")) element.tabIndex = -1;
  // A view that is still sliding in must not be scrolled into sight.
  element.focus({ preventScroll: true });
}

/**
 * Gives the focus to the first dialog, heading or menu entry. Until that has been loaded the view itself holds it,
 * unless the user is quicker.
 */
function focusFirstElement(view: HTMLElement): () => void {
  const look = () => {
    const start = view.querySelector<HTMLElement>("[role$=dialog], [role=menuitem], [role=heading]");
    if (start) giveFocus(start);
    return start !== null;
  };
  if (look()) return () => {};
  giveFocus(view);
  const observer = new MutationObserver(() => {
    if (document.activeElement !== view || look()) observer.disconnect();
  });
  observer.observe(view, { childList: true, subtree: true });
  return () => observer.disconnect();
}

/**
 * Browsers drop the focus of what becomes inert. This hands it on: to the start of what has opened, and back to what
 * had it when the view can be reached again.
 */
export function useFocusHandover(ref: RefObject<HTMLElement | null>, inert: boolean) {
  const own = useRef<HTMLElement | null>(null);
  useLayoutEffect(() => {
    if (inert) return;
    const view = ref.current!;
    const stopLooking = takeFocus(view, own.current);
    // Covered, hidden or gone: this runs before whatever can be reached instead looks for the focus.
    return () => {
      stopLooking?.();
      const focused = document.activeElement as HTMLElement | null;
      const isOwn = view.contains(focused);
      own.current = isOwn ? focused : null;
      // A field lets go of it at the enter key, and what was pressed may be gone by now.
      if (isOwn || focused === document.body) lose(focused);
    };
  }, [ref, inert]);
}

function takeFocus(view: HTMLElement, before: HTMLElement | null) {
  if (view.contains(document.activeElement)) return;
  // The tabs stand in each of their pages, below all else.
  const tabs = isTab(lost) && view.querySelectorAll<HTMLElement>("[role=tab][aria-selected=true]");
  if (tabs && tabs.length) return giveFocus(tabs[tabs.length - 1]!);
  if (before?.isConnected) return giveFocus(before);
  if (lost) return focusFirstElement(view);
}

/** Browsers press only their own buttons by key, and React Native for Web forgets texts and the space bar. */
const OTHER_BUTTONS =
  ":is(div, span):is([role=button], [role=link], [role=checkbox], [role=radio], [role=menuitem], [role=tab])";

const steps: Partial<Record<string, number>> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };

/**
 * Enter and the space bar press whatever has the focus, and the arrow keys lead through menus and tabs. The focus leaves
 * what lies around a press before that begins.
 */
export function useKeyboardNavigation() {
  useEffect(() => {
    // It would leave it a moment later, and that ends the press.
    const onPress = ({ target }: PointerEvent) => {
      const focused = document.activeElement as HTMLElement | null;
      if (focused === target || !focused?.contains(target as Node)) return;
      if (focused !== (target as Element).closest("[tabindex]")) focused.blur();
    };
    // On the way down: what lies around a link would take the key for its own.
    const onPressKey = (event: KeyboardEvent) => {
      const target = event.target as HTMLElement;
      if ((event.key !== "Enter" && event.key !== " ") || !target.matches(OTHER_BUTTONS)) return;
      event.preventDefault();
      event.stopPropagation();
      if (!event.repeat) target.click();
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
