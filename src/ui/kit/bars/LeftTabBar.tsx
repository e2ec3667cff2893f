import { StyleSheet } from "react-native";

import { Marks } from "@/constants/theme";

import { TabBar, type TabBarProps } from "./TabBar";

/** The quiet tabs above lists, packed to the left. */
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
  text: { fontWeight: "normal", color: Marks.tab },
  selectedText: { color: Marks.currentTab },
  underline: { backgroundColor: Marks.currentTab },
});
