import { useState } from "react";

import { LegendList, type LegendListProps } from "@/platform/list";

/**
 * Keeps the visible rows in their place when others are added or removed above them, except at the top, where new rows
 * must be visible.
 */
export function SteadyList<T>(props: LegendListProps<T>) {
  const [isAtTop, setAtTop] = useState(true);
  return (
    <LegendList
      maintainVisibleContentPosition={!isAtTop && MAINTAIN_POSITION}
      onScroll={({ nativeEvent }) => setAtTop(nativeEvent.contentOffset.y < TOP)}
      bounces={false}
      {...props}
    />
  );
}

const TOP = 20;
const MAINTAIN_POSITION = { data: true, size: true };
