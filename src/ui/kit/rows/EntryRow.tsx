import { StyleSheet } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconBadge } from "@/ui/kit/icons/IconBadge";
import type { GlyphName } from "@/ui/kit/icons/IconFont";

import { SelectableRow } from "./SelectableRow";

interface Props {
  text: string;
  icon?: GlyphName;
  /** The background color of the icon. */
  color?: string;
  onPress: () => void;
  drawBottomBorder?: boolean;
  height?: number;
}

/** A row in a list of people or departments that opens another page. */
export function EntryRow({ text, icon, color, onPress, drawBottomBorder, height }: Props) {
  return (
    <SelectableRow
      avatar={icon && <IconBadge iconName={icon} iconSize={20} extraStyle={{ backgroundColor: color }} />}
      description={<Text style={styles.text}>{text}</Text>}
      renderDefaultIcon
      holdLineAction={useGuardedPress(onPress)}
      drawBottomBorder={drawBottomBorder}
      height={height}
      containerStyle={styles.row}
    />
  );
}

const styles = StyleSheet.create({ row: { paddingLeft: 16 }, text: Type.row });
