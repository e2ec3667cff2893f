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
  const listening = new AbortController();
  let settling: ReturnType<typeof setTimeout> | undefined;
  let aim: number | undefined;
  let isDragged = false;

  const turnTo = (index: number) => {
    const last = (node.scrollHeight - node.clientHeight) / row;
    aim = Math.max(0, Math.min(index, last));
    wheel.scrollTo({ y: aim * row, animated: true });
    clearTimeout(settling);
    settling = setTimeout(() => {
      aim = undefined;
      node.style.scrollSnapType = "";
    }, SETTLE_MS);
  };
  const getIndex = () => aim ?? Math.round(node.scrollTop / row);

  const drag = (down: PointerEvent) => {
    isDragged = false;
    if (down.pointerType !== "mouse" || down.button !== 0) return;
    const start = node.scrollTop;
    const held = new AbortController();
    const move = ({ clientY, pointerId }: PointerEvent) => {
      const way = down.clientY - clientY;
      if (!node.hasPointerCapture(pointerId)) {
        if (Math.abs(way) < 4) return;
        isDragged = true;
        node.setPointerCapture(pointerId);
        clearTimeout(settling);
        // Scroll snapping would work against the drag.
        node.style.scrollSnapType = "none";
      }
      node.scrollTop = start + way;
    };
    const release = ({ pointerId }: PointerEvent) => {
      held.abort();
      aim = undefined;
      if (node.hasPointerCapture(pointerId)) turnTo(getIndex());
    };
    node.addEventListener("pointermove", move, { signal: held.signal });
    node.ownerDocument.addEventListener("pointerup", release, { signal: held.signal });
  };
  // After a drag, Safari sends the click to the row that moved along with the mouse.
  const dropClick = (event: MouseEvent) => {
    if (isDragged) event.stopPropagation();
  };
  const notch = (event: WheelEvent) => {
    // Touchpads send small steps, which browsers scroll well without help.
    if (Math.abs(event.deltaY) < row) return;
    event.preventDefault();
    turnTo(getIndex() + Math.sign(event.deltaY));
  };
  const press = (event: KeyboardEvent) => {
    const rows = keys[event.key];
    if (!rows) return;
    event.preventDefault();
    turnTo(getIndex() + rows);
  };

  // Marks the focus with a background color, because the faded ends of the wheel would cut off an outline.
  const mark = () => {
    node.style.backgroundColor = node.matches(":focus-visible") ? FOCUS_COLOR : "";
  };

  node.addEventListener("focus", mark, { signal: listening.signal });
  node.addEventListener("blur", mark, { signal: listening.signal });
  node.addEventListener("pointerdown", drag, { signal: listening.signal });
  node.addEventListener("click", dropClick, { signal: listening.signal, capture: true });
  node.addEventListener("wheel", notch, { signal: listening.signal, passive: false });
  node.addEventListener("keydown", press, { signal: listening.signal });
  return () => listening.abort();
}
