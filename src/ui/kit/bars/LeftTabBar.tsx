import { StyleSheet } from "react-native";

import { ElementColors } from "@/constants/theme";

import { TabBar, type TabBarProps } from "./TabBar";

/** A left-aligned tab bar in a less prominent style, for use above lists. */
export function LeftTabBar<Key extends string>(props: TabBarProps<Key>) {
  return (
    <TabBar
      {...props}
      tabContainerStyle={styles.bar}
      textStyle={styles.text}
      selectedTextStyle={styles.selectedText}
      underlineStyle={styles.underline}
    />
  );
}

const styles = StyleSheet.create({
  bar: { justifyContent: "flex-start", gap: 24, paddingHorizontal: 16 },
  text: { fontWeight: "normal", color: ElementColors.tab },
  selectedText: { color: ElementColors.currentTab },
  underline: { backgroundColor: ElementColors.currentTab },
});
