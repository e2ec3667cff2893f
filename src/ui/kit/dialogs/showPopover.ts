import type { View } from "react-native";

import { showModalOverCurrentContext } from "@/navigation/helpers";

import { measureLayout } from "./measures";
import type { PopoverProps } from "./Popover";

export async function showPopover(view: View | null, options: Omit<PopoverProps, "anchor">) {
  const anchor = await measureLayout(view);
  if (anchor) showModalOverCurrentContext("Popover", { ...options, anchor } satisfies PopoverProps);
}
