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
  // Headings take it for screen readers, but are no stop for the Tab key.
  if (!element.hasAttribute("tabindex")) element.tabIndex = -1;
  // A view that is still sliding in must not be scrolled into sight.
  element.focus({ preventScroll: true });
}

/** Gives the focus to the first heading or menu entry, which may have to be loaded first, unless the user was quicker. */
function focusStart(view: HTMLElement): () => void {
  const look = () => {
    const start = view.querySelector<HTMLElement>("[role=menuitem], [role=heading]");
    if (start) giveFocus(start);
    return start !== null;
  };
  if (look()) return () => {};
  const observer = new MutationObserver(() => (view.contains(document.activeElement) || look()) && stop());
  const stop = () => {
    observer.disconnect();
    document.removeEventListener("focusin", stop);
    document.removeEventListener("pointerdown", stop);
  };
  observer.observe(view, { childList: true, subtree: true });
  document.addEventListener("focusin", stop);
  document.addEventListener("pointerdown", stop);
  return stop;
}

/**
 * Browsers drop the focus of what becomes inert. This hands it on: to the start of what has opened, and back to what
 * had it when the view can be reached again.
 */
export function useFocusHandover(ref: RefObject<HTMLElement | null>, inert: boolean) {
  const own = useRef<HTMLElement | null>(null);
  useLayoutEffect(() => {
    const view = ref.current!;
    const focused = document.activeElement as HTMLElement | null;
    if (inert) {
      if (!view.contains(focused)) return;
      own.current = focused;
      return lose(focused);
    }
    if (view.contains(focused)) return;
    // The tabs stand in each of their pages, below all else.
    const tabs = isTab(lost) && view.querySelectorAll<HTMLElement>("[role=tab][aria-selected=true]");
    if (tabs && tabs.length) return giveFocus(tabs[tabs.length - 1]!);
    if (own.current?.isConnected) return giveFocus(own.current);
    if (lost) return focusStart(view);
  }, [ref, inert]);
  // A root that has gone leaves the focus to the next one.
  useLayoutEffect(() => {
    const view = ref.current!;
    return () => {
      if (view.contains(document.activeElement)) lose(document.activeElement);
    };
  }, [ref]);
}

const steps: Partial<Record<string, number>> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };

/** The arrow keys lead through menus and tabs. */
export function useArrowKeys() {
  useEffect(() => {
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
    window.addEventListener("keydown", onKey);
    return () => window.removeEventListener("keydown", onKey);
  }, []);
}
