import { StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import type { FieldOption } from "@/records/definitions";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";
import { TaskTypeIcon } from "@/ui/kit/icons/TaskTypeIcon";

/** How the options of one field are marked. */
export interface OptionMarks {
  /** Drawn in the option's colour; a small square without it. */
  icon?: GlyphName;
  /** The options are task types, each with a picture of its own. */
  iconFontType?: "TaskIconType";
  /** False: the options show no colours. */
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
