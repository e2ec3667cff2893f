import type { ComponentProps } from "react";

import { SettingListItem } from "@/ui/kit/rows/SettingListItem";

/** A value that is changed by itself; addresses are long. */
export const ValueRow = (props: ComponentProps<typeof SettingListItem>) => (
  <SettingListItem wideValue {...props} />
);
