import type { ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type TextStyle } from "react-native";

import { Text } from "@/platform/text";

import type { ItemNode } from "./nodes";
import { getBulletWidth } from "./sizes";

interface ListProps {
  ordered: boolean;
  start?: number;
  /** Whether there is no space between the items. */
  tight?: boolean;
  /** How many lists contain the items. */
  level: number;
  bulletStyle: StyleProp<TextStyle>;
  items: readonly ItemNode[];
  renderItem: (item: ItemNode) => ReactNode;
}

export function MessageList({ start = 1, tight, items, renderItem, ...list }: ListProps) {
  const bulletWidth = getBulletWidth(list.ordered, start, items.length);
  return items.map((item, at) => (
    <View key={at} style={at > 0 && !tight && styles.apart}>
      <MessageListItem {...list} index={item.index} continue={item.continue} bulletWidth={bulletWidth}>
        {renderItem(item)}
      </MessageListItem>
    </View>
  ));
}

interface ItemProps extends Pick<ListProps, "ordered" | "level" | "bulletStyle"> {
  index: number;
  continue?: boolean;
  bulletWidth: number;
  children: ReactNode;
}

function MessageListItem({ ordered, level, bulletStyle, bulletWidth, children, ...item }: ItemProps) {
  const bullet = ordered ? `${item.index}.` : level % 2 ? "•" : "◦";
  return (
    <View style={{ paddingLeft: bulletWidth + 8 }}>
      <Text style={[bulletStyle, styles.bullet, { width: bulletWidth + 5 }]}>{!item.continue && bullet}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  apart: { marginTop: 8 },
  bullet: { position: "absolute", left: 0, textAlign: "right" },
});
