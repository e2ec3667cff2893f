import { Pressable, StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";

export interface Tab<Key extends string = string> {
  key: Key;
  text: string;
  icon?: GlyphName;
}

export interface TabBarProps<Key extends string> {
  tabList: readonly Tab<Key>[];
  currentTabKey: Key;
  /** Also called when the current tab is pressed. */
  onSelect: (key: Key) => void;
}

interface Styles {
  tabContainerStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  selectedTextStyle?: StyleProp<TextStyle>;
  underlineStyle?: StyleProp<ViewStyle>;
}

/** A row of text tabs with a line under the current one. */
export function TabBar<Key extends string>({
  tabList,
  currentTabKey,
  onSelect,
  tabContainerStyle,
  textStyle,
  selectedTextStyle,
  underlineStyle,
}: TabBarProps<Key> & Styles) {
  return (
    <View accessibilityRole="tablist" style={[styles.bar, tabContainerStyle]}>
      {tabList.map(({ key, text, icon }) => {
        const selected = key === currentTabKey;
        const labelStyle = [styles.text, textStyle, selected && [styles.selectedText, selectedTextStyle]];
        return (
          <Pressable
            key={key}
            accessibilityRole="tab"
            aria-selected={selected}
            hitSlop={{ left: 8, right: 8 }}
            style={styles.tab}
            onPress={() => onSelect(key)}
          >
            <View style={styles.label}>
              {icon && <IconFont name={icon} style={labelStyle} />}
              <Text style={labelStyle}>{text}</Text>
            </View>
            {selected && <View style={[styles.underline, underlineStyle]} />}
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: "row", justifyContent: "space-around", backgroundColor: Colors.surface },
  tab: { height: 40, alignItems: "center", justifyContent: "center" },
  label: { flexDirection: "row", alignItems: "center", gap: 4 },
  text: { fontSize: 15, fontWeight: "bold", color: Colors.hint },
  selectedText: { color: Colors.text },
  underline: {
    position: "absolute",
    bottom: 4,
    width: 24,
    height: 2,
    borderRadius: 1,
    backgroundColor: Colors.primary,
  },
});
