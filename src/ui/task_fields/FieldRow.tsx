import type { ComponentProps } from "react";
import { StyleSheet } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { SettingListItem } from "@/ui/kit/rows/SettingListItem";

/** A settings row as high and as large as those that hold dates and numbers, with all the room for its text. */
export const FieldRow = (props: ComponentProps<typeof SettingListItem>) => (
  <SettingListItem
    {...props}
    itemContentStyle={styles.row}
    textConStyle={styles.value}
    textItemStyle={styles.text}
  />
);

const styles = StyleSheet.create({
  row: { height: 52 },
  value: { maxWidth: "100%" },
  text: { ...Type.row, color: Colors.hint },
});
