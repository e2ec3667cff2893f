import type { ComponentProps } from "react";
import { StyleSheet } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { SettingListItem } from "@/ui/kit/rows/SettingListItem";

/** A settings row with the height and font size of the rows for dates and numbers. Its text can use the whole width. */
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
