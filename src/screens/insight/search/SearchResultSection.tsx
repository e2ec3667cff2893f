import type { ReactNode } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";
import type { PagesView } from "@/ui/kit/pages/PagedList";

/** How many results of each category are shown when all categories are listed together. */
export const SHOW_ALL_NUMBER = 2;

interface Props<T> {
  name: string;
  pages: PagesView<T>;
  pressMore: () => void;
  renderItem: (item: T) => ReactNode;
}

/** Shows the first results of one category, and a button that leads to all of them. */
export function SearchResultSection<T>({ name, pages, pressMore, renderItem }: Props<T>) {
  const { items, hasFailed, retry } = pages;
  return (
    <View style={styles.section}>
      <Text accessibilityRole="header" style={styles.label}>
        {name}
      </Text>
      {items?.slice(0, SHOW_ALL_NUMBER).map(renderItem)}
      {!items && !hasFailed && <ActivityIndicator style={styles.note} color={Colors.inactive} />}
      {!items && hasFailed && <Line text="加载失败，重试" onPress={retry} />}
      {items?.length === 0 && <Text style={[styles.note, styles.none]}>暂无{name}</Text>}
      {items && items.length > SHOW_ALL_NUMBER && (
        <Line
          icon={<IconFont name="search" size={14} color={Colors.primary} />}
          text={`查看更多${name}`}
          onPress={pressMore}
        />
      )}
    </View>
  );
}

const Line = ({ icon, text, onPress }: { icon?: ReactNode; text: string; onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    style={({ pressed }) => [styles.line, pressed && styles.pressed]}
    onPress={onPress}
  >
    {icon}
    <Text style={styles.link}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  section: { marginBottom: 8, backgroundColor: Colors.surface },
  label: {
    ...Type.note,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
  note: { height: 56, lineHeight: 56, paddingHorizontal: 16 },
  none: { ...Type.note, color: ElementColors.tab },
  line: { height: 44, paddingHorizontal: 16, flexDirection: "row", alignItems: "center", gap: 6 },
  pressed: { backgroundColor: Colors.pressed },
  link: { fontSize: 14, color: Colors.primary },
});
