import type { ComponentProps } from "react";

import { SettingListItem } from "@/ui/kit/rows/SettingListItem";

/** A row for a value that is edited on its own. The value is wide, because addresses are long. */
export const ValueRow = (props: ComponentProps<typeof SettingListItem>) => (
  <SettingListItem wideValue {...props} />
);
