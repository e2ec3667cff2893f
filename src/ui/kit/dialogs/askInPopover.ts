import type { ReactNode } from "react";
import type { ViewInstance } from "react-native";

import { askFor } from "@/navigation/askFor";
import { transparentModalOptions } from "@/navigation/helpers";

import type { PopoverProps } from "./Popover";

/**
 * Opens a box beside `anchor` and waits for what is chosen in it; undefined when the user left. It has gone by then, so
 * that the next screen opens over nothing:
 *
 *     const entry = await askBeside(button.current, (choose) => entries.map(…));
 *     entry?.open();
 */
export async function askInPopover<T>(
  anchor: ViewInstance | null,
  render: (choose: (value: T) => void) => ReactNode,
  look: Pick<PopoverProps, "color" | "style" | "anchorStandsOut"> = {},
): Promise<T | undefined> {
  if (!anchor) return undefined;
  return askFor<T>(
    "Popover",
    ({ submit, cancel }): PopoverProps => ({ ...look, anchor, children: render(submit), close: cancel }),
    undefined,
    transparentModalOptions,
  );
}
