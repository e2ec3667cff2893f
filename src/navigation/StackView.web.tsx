import { useMemo } from "react";

import { Frame } from "./Frame";
import { TransitionGroup } from "./TransitionGroup";
import type { TransitionItem } from "./TransitionGroup";
import type { Stack } from "./tree";

export function StackView({ stack }: { stack: Stack }) {
  const items = useMemo(
    () =>
      stack.entries.map((entry, i): TransitionItem => {
        const covered = i < stack.entries.length - 1;
        const content = <Frame entry={entry} tabRoot={i === 0 && stack.tab !== undefined} />;
        return { id: entry.id, motion: i === 0 ? "none" : "slide", covered, content };
      }),
    [stack],
  );
  return <TransitionGroup items={items} />;
}
