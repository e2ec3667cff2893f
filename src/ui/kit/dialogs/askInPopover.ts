import type { ReactNode } from "react";
import type { ViewInstance } from "react-native";

import { askFor } from "@/navigation/askFor";
import { transparentModalOptions } from "@/navigation/helpers";

import type { PopoverProps } from "./Popover";

/**
 * Opens a popover beside `anchor` and returns the value that the user chooses, or undefined if the user closes it. The
 * popover has closed before the promise resolves, so the next screen does not open on top of it:
 *
 *     const entry = await askInPopover(button.current, (choose) => entries.map(…));
 *     entry?.open();
 */
export async function askInPopover<T>(
  anchor: ViewInstance | null,
  render: (choose: (value: T) => void) => ReactNode,
  options: Pick<PopoverProps, "color" | "style" | "shadesSurroundings"> = {},
): Promise<T | undefined> {
  if (!anchor) return undefined;
  return askFor<T>(
    "Popover",
    ({ submit, cancel }): PopoverProps => ({ ...options, anchor, children: render(submit), close: cancel }),
    undefined,
    transparentModalOptions,
  );
}
