import { useImperativeHandle, useRef, useState } from "react";
import type { CSSProperties, MouseEvent, PointerEvent } from "react";

import type { SwipeableHandle, SwipeableProps } from "./swipeable";

export type { SwipeableHandle, SwipeableProps };

/** A shorter movement is a tap, or the beginning of a scroll. */
const SLOP = 10;
const SETTLE_MS = 200;

/** Avoids the phones' gesture library, which would double the download and the time that a list takes to appear. */
export function Swipeable({ ref, children, left, right, friction, threshold, onDrag }: SwipeableProps) {
  const row = useRef<HTMLDivElement>(null);
  const endsView = useRef<HTMLDivElement>(null);
  /** The offset at which the row rests: 0, or the width of the open end. Negative when the row is moved to the left. */
  const restOffset = useRef(0);
  const drag = useRef({ x: 0, y: 0, begun: false, ended: true });
  /** Lists scroll more smoothly if the ends are rendered only under rows that were touched. */
  const [isTouched, setTouched] = useState(false);

  const getEnds = () => Array.from((endsView.current?.children ?? []) as HTMLCollectionOf<HTMLElement>);
  const moveRow = (offset: number, duration: number) => {
    row.current!.style.transition = `transform ${duration}ms ease-out`;
    row.current!.style.transform = offset ? `translateX(${offset}px)` : "";
    getEnds().forEach(({ style }, i) => {
      const isOpen = i ? offset < 0 : offset > 0;
      // Buttons that cannot be seen must not be reached by keyboard or screen reader either.
      style.transition = isOpen ? "" : `visibility 0s ${duration}ms`;
      style.visibility = isOpen ? "visible" : "hidden";
    });
  };
  const settle = (offset: number) => {
    restOffset.current = offset;
    moveRow(offset, SETTLE_MS);
  };
  const close = () => {
    // Another finger may still hold the row; it would open it again.
    drag.current.ended = true;
    settle(0);
  };
  useImperativeHandle(ref, () => ({ close }));

  const getWidths = () => getEnds().map((end) => end.clientWidth) as [left: number, right: number];
  const getOffset = (event: PointerEvent) => {
    const [left, right] = getWidths();
    const offset = restOffset.current + (event.clientX - drag.current.x) / friction;
    return Math.min(left, Math.max(-right, offset));
  };

  // Only the first finger counts: another one would open a second row, or move this one back and forth.
  const onPointerDown = ({ clientX: x, clientY: y, isPrimary }: PointerEvent) => {
    if (!isPrimary) return;
    drag.current = { x, y, begun: false, ended: false };
    setTouched(true);
  };
  const onPointerMove = (event: PointerEvent) => {
    const { x, y, begun, ended } = drag.current;
    if (ended || !event.isPrimary) return;
    if (!begun) {
      const distance = Math.abs(event.clientX - x);
      if (distance < SLOP || distance < Math.abs(event.clientY - y)) return;
      drag.current.begun = true;
      event.currentTarget.setPointerCapture(event.pointerId);
      // Cancels the press that the touch has started, as a list does when it is scrolled.
      event.currentTarget.dispatchEvent(new Event("scroll"));
      onDrag();
    }
    moveRow(getOffset(event), 0);
  };
  const onPointerEnd = (event: PointerEvent) => {
    if (!event.isPrimary) return;
    const { begun, ended } = drag.current;
    drag.current.ended = true;
    if (!begun || ended) return;
    const offset = getOffset(event);
    const [left, right] = getWidths();
    if (Math.abs(offset - restOffset.current) < threshold) settle(restOffset.current);
    else settle(restOffset.current ? 0 : offset > 0 ? left : -right);
  };
  const onClickCapture = (event: MouseEvent) => {
    const isTap = !drag.current.begun;
    drag.current.begun = false;
    if (isTap && (!restOffset.current || !row.current!.contains(event.target as Node))) return;
    event.stopPropagation();
    if (isTap) settle(0);
  };

  return (
    <div
      style={styles.container}
      onPointerDown={onPointerDown}
      onPointerMove={onPointerMove}
      onPointerUp={onPointerEnd}
      onPointerCancel={onPointerEnd}
      onClickCapture={onClickCapture}
      // Otherwise, a selected number would be dragged into the field next to it.
      onDragStart={(event) => event.preventDefault()}
    >
      {isTouched && (
        <div ref={endsView}>
          <div style={{ ...styles.end, left: 0 }}>{left}</div>
          <div style={{ ...styles.end, right: 0 }}>{right}</div>
        </div>
      )}
      <div ref={row} style={styles.row}>
        {children}
      </div>
    </div>
  );
}

const styles = {
  container: {
    position: "relative",
    overflow: "hidden",
    touchAction: "pan-y",
    userSelect: "none",
    WebkitUserSelect: "none",
  },
  // Both ends together may be wider than the row. When one is open, enough of the row stays visible to be tapped.
  end: {
    position: "absolute",
    top: 0,
    bottom: 0,
    maxWidth: "calc(100% - 32px)",
    display: "flex",
    visibility: "hidden",
  },
  row: { position: "relative", display: "flex", flexDirection: "column" },
} satisfies Record<string, CSSProperties>;
