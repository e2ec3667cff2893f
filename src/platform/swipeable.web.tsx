import { useImperativeHandle, useRef, useState } from "react";
import type { CSSProperties, MouseEvent, PointerEvent } from "react";

import type { SwipeableHandle, SwipeableProps } from "./swipeable";

export type { SwipeableHandle, SwipeableProps };

/** A shorter way is a tap, or a scroll that begins. */
const SLOP = 10;
const SETTLE_MS = 200;

/** By hand: the phones' gesture library would double what the browser loads, and the time that a list takes to appear. */
export function Swipeable({ ref, children, left, right, friction, threshold, onDrag }: SwipeableProps) {
  const row = useRef<HTMLDivElement>(null);
  const under = useRef<HTMLDivElement>(null);
  /** Where the row rests: 0, or as far aside as the open end is wide; to the left is negative. */
  const rest = useRef(0);
  const drag = useRef({ x: 0, y: 0, begun: false, ended: true });
  /** Lists scroll more smoothly without what lies under rows that nobody touches. */
  const [isTouched, setTouched] = useState(false);

  const getEnds = () => Array.from((under.current?.children ?? []) as HTMLCollectionOf<HTMLElement>);
  const place = (offset: number, duration: number) => {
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
    rest.current = offset;
    place(offset, SETTLE_MS);
  };
  useImperativeHandle(ref, () => ({ close: () => settle(0) }));

  const getWidths = () => getEnds().map((end) => end.clientWidth) as [left: number, right: number];
  const getOffset = (event: PointerEvent) => {
    const [left, right] = getWidths();
    const offset = rest.current + (event.clientX - drag.current.x) / friction;
    return Math.min(left, Math.max(-right, offset));
  };

  const onPointerDown = ({ clientX: x, clientY: y }: PointerEvent) => {
    drag.current = { x, y, begun: false, ended: false };
    setTouched(true);
  };
  const onPointerMove = (event: PointerEvent) => {
    const { x, y, begun, ended } = drag.current;
    if (ended) return;
    if (!begun) {
      const way = Math.abs(event.clientX - x);
      if (way < SLOP || way < Math.abs(event.clientY - y)) return;
      drag.current.begun = true;
      row.current!.setPointerCapture(event.pointerId);
      // Ends the press that the touch has begun, just as a list does that is scrolled.
      row.current!.dispatchEvent(new Event("scroll"));
      onDrag();
    }
    place(getOffset(event), 0);
  };
  const onPointerEnd = (event: PointerEvent) => {
    const { begun, ended } = drag.current;
    drag.current.ended = true;
    if (!begun || ended) return;
    const offset = getOffset(event);
    const [left, right] = getWidths();
    if (Math.abs(offset - rest.current) < threshold) settle(rest.current);
    else settle(rest.current ? 0 : offset > 0 ? left : -right);
  };
  const onClickCapture = (event: MouseEvent) => {
    if (!drag.current.begun && !rest.current) return;
    event.stopPropagation();
    if (!drag.current.begun) settle(0);
    drag.current.begun = false;
  };

  return (
    <div style={styles.container}>
      {isTouched && (
        <div ref={under}>
          <div style={{ ...styles.end, left: 0 }}>{left}</div>
          <div style={{ ...styles.end, right: 0 }}>{right}</div>
        </div>
      )}
      <div
        ref={row}
        style={styles.row}
        onPointerDown={onPointerDown}
        onPointerMove={onPointerMove}
        onPointerUp={onPointerEnd}
        onPointerCancel={onPointerEnd}
        onClickCapture={onClickCapture}
        // A selected number would be carried into the field beside it.
        onDragStart={(event) => event.preventDefault()}
      >
        {children}
      </div>
    </div>
  );
}

const styles = {
  container: { position: "relative", overflow: "hidden" },
  // Both together may be wider than the row.
  end: { position: "absolute", top: 0, bottom: 0, display: "flex", visibility: "hidden" },
  row: {
    position: "relative",
    display: "flex",
    flexDirection: "column",
    touchAction: "pan-y",
    userSelect: "none",
    WebkitUserSelect: "none",
  },
} satisfies Record<string, CSSProperties>;
