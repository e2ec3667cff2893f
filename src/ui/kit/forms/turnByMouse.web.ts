import type { ScrollView } from "react-native";

const SETTLE_MS = 300;

/** Browsers drag by touch only, and one notch of a mouse wheel scrolls past several rows. */
export function turnByMouse(wheel: ScrollView | null, row: number): () => void {
  const node = wheel?.getScrollableNode() as HTMLElement;
  const listening = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;

  // Snapping would fight with the hand, so it rests until the wheel stands on a row again.
  const moveFreely = () => {
    clearTimeout(timer);
    node.style.scrollSnapType = "none";
  };
  const settle = () => {
    node.scrollTo({ top: Math.round(node.scrollTop / row) * row, behavior: "smooth" });
    timer = setTimeout(() => (node.style.scrollSnapType = ""), SETTLE_MS);
  };

  const drag = (down: PointerEvent) => {
    if (down.pointerType !== "mouse" || down.button !== 0) return;
    const start = node.scrollTop;
    const held = new AbortController();
    const move = ({ clientY, pointerId }: PointerEvent) => {
      const way = down.clientY - clientY;
      if (!node.hasPointerCapture(pointerId)) {
        if (Math.abs(way) < 4) return;
        // Takes the click away from the row under the mouse.
        node.setPointerCapture(pointerId);
        moveFreely();
      }
      node.scrollTop = start + way;
    };
    const release = ({ pointerId }: PointerEvent) => {
      held.abort();
      if (node.hasPointerCapture(pointerId)) settle();
    };
    node.addEventListener("pointermove", move, { signal: held.signal });
    node.ownerDocument.addEventListener("pointerup", release, { signal: held.signal });
  };

  const notch = (event: WheelEvent) => {
    if (Math.abs(event.deltaY) < row) return;
    event.preventDefault();
    const turned = Math.round(node.scrollTop / row) + Math.sign(event.deltaY);
    node.scrollTo({ top: turned * row, behavior: "instant" });
  };

  node.addEventListener("pointerdown", drag, { signal: listening.signal });
  node.addEventListener("wheel", notch, { signal: listening.signal, passive: false });
  return () => listening.abort();
}
