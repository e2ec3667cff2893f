import { LegendList as List, type LegendListProps, type LegendListRef } from "@legendapp/list/react-native";
import type { Ref } from "react";
import { Platform } from "react-native";

export type { LegendListProps, LegendListRef, LegendListRenderItemProps } from "@legendapp/list/react-native";

/** Fills its parent by default. Without a value for `recycleItems`, or without a height, the list would log a warning. */
export function LegendList<T>({
  bounces,
  keyboardDismissMode,
  keyboardShouldPersistTaps,
  nestedScrollEnabled,
  ...props
}: LegendListProps<T> & { ref?: Ref<LegendListRef> }) {
  const phoneProps = { bounces, keyboardDismissMode, keyboardShouldPersistTaps, nestedScrollEnabled };
  // In browsers, the list would pass these properties on to the page, which does not know them.
  return <List recycleItems={false} style={fill} {...(Platform.OS !== "web" && phoneProps)} {...props} />;
}

const fill = { flex: 1 };
