import { StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import type { FieldOption } from "@/records/definitions";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";
import { TaskTypeIcon } from "@/ui/kit/icons/TaskTypeIcon";

/** How the options of one field are marked. */
export interface OptionMarks {
  /** An icon in the option's color. When omitted, a small square is shown. */
  icon?: GlyphName;
  /** Set when the options are task types, which have icons of their own. */
  iconFontType?: "TaskIconType";
  /** Set to false to hide the colors of the options. */
  colorful?: boolean;
}

export function OptionMark({ option, icon, iconFontType, colorful }: OptionMarks & { option: FieldOption }) {
  if (iconFontType && option.icon)
    return <TaskTypeIcon name={option.icon} size={18} color={Colors.textWeak} />;
  if (!option.color || colorful === false) return null;
  if (icon) return <IconFont name={icon} size={16} color={option.color} />;
  return <View style={[styles.square, { backgroundColor: option.color }]} />;
}

const styles = StyleSheet.create({ square: { width: 10, height: 10, borderRadius: 2 } });
