import type { ScrollViewInstance } from "react-native";

import { changeOpacity } from "@/common/colors";
import { Colors } from "@/constants/theme";

const SETTLE_MS = 300;
const FOCUS_COLOR = changeOpacity(Colors.primary, 0.12);
const keys: Record<string, number | undefined> = { ArrowUp: -1, ArrowDown: 1, PageUp: -5, PageDown: 5 };

/**
 * Turns a wheel by mouse and keyboard. Browsers drag scroll views by touch only, and a notch of the mouse wheel or a
 * quick series of keys misses the intended row.
 */
export function enableMouseAndKeys(wheel: ScrollViewInstance, row: number): () => void {
  const node = wheel.getScrollableNode() as unknown as HTMLElement;
  const listeners = new AbortController();
  let settleTimer: ReturnType<typeof setTimeout> | undefined;
  let targetIndex: number | undefined;
  let isDragged = false;

  const turnTo = (index: number) => {
    const last = (node.scrollHeight - node.clientHeight) / row;
    targetIndex = Math.max(0, Math.min(index, last));
    wheel.scrollTo({ y: targetIndex * row, animated: true });
    clearTimeout(settleTimer);
    settleTimer = setTimeout(() => {
      targetIndex = undefined;
      node.style.scrollSnapType = "";
    }, SETTLE_MS);
  };
  const getIndex = () => targetIndex ?? Math.round(node.scrollTop / row);

  const startDrag = (down: PointerEvent) => {
    isDragged = false;
    if (down.pointerType !== "mouse" || down.button !== 0) return;
    const start = node.scrollTop;
    const dragListeners = new AbortController();
    const move = ({ clientY, pointerId }: PointerEvent) => {
      const distance = down.clientY - clientY;
      if (!node.hasPointerCapture(pointerId)) {
        if (Math.abs(distance) < 4) return;
        isDragged = true;
        node.setPointerCapture(pointerId);
        clearTimeout(settleTimer);
        // Scroll snapping would work against the drag.
        node.style.scrollSnapType = "none";
      }
      node.scrollTop = start + distance;
    };
    const release = ({ pointerId }: PointerEvent) => {
      dragListeners.abort();
      targetIndex = undefined;
      if (node.hasPointerCapture(pointerId)) turnTo(getIndex());
    };
    node.addEventListener("pointermove", move, { signal: dragListeners.signal });
    node.ownerDocument.addEventListener("pointerup", release, { signal: dragListeners.signal });
  };
  // After a drag, Safari sends the click to the row that moved along with the mouse.
  const suppressClick = (event: MouseEvent) => {
    if (isDragged) event.stopPropagation();
  };
  const handleWheel = (event: WheelEvent) => {
    // Touchpads send small steps, which browsers scroll well without help.
    if (Math.abs(event.deltaY) < row) return;
    event.preventDefault();
    turnTo(getIndex() + Math.sign(event.deltaY));
  };
  const handleKey = (event: KeyboardEvent) => {
    const rows = keys[event.key];
    if (!rows) return;
    event.preventDefault();
    turnTo(getIndex() + rows);
  };

  // Marks the focus with a background color, because the faded ends of the wheel would cut off an outline.
  const updateFocusColor = () => {
    node.style.backgroundColor = node.matches(":focus-visible") ? FOCUS_COLOR : "";
  };

  node.addEventListener("focus", updateFocusColor, { signal: listeners.signal });
  node.addEventListener("blur", updateFocusColor, { signal: listeners.signal });
  node.addEventListener("pointerdown", startDrag, { signal: listeners.signal });
  node.addEventListener("click", suppressClick, { signal: listeners.signal, capture: true });
  node.addEventListener("wheel", handleWheel, { signal: listeners.signal, passive: false });
  node.addEventListener("keydown", handleKey, { signal: listeners.signal });
  return () => listeners.abort();
}
