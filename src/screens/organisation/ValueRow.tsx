import type { ComponentProps } from "react";

import { SettingListItem } from "@/ui/kit/rows/SettingListItem";

/** A value that is changed by itself. It takes the room that its label leaves: addresses are long. */
export const ValueRow = (props: ComponentProps<typeof SettingListItem>) => (
  <SettingListItem textConStyle={wide} {...props} />
);

const wide = { maxWidth: "100%", width: "auto" } as const;
