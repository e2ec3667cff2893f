import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";

import { IconFont, type GlyphName } from "./IconFont";

interface Props {
  iconName: GlyphName;
  iconSize?: number;
  iconColor?: string;
  /** Sets the color of the square. */
  extraStyle?: StyleProp<ViewStyle>;
}

/** An icon on a small colored square, for the start of a row. */
export function IconBadge({ iconName, iconSize = 16, iconColor = Colors.onFill, extraStyle }: Props) {
  return (
    <View style={[styles.square, extraStyle]}>
      <IconFont name={iconName} size={iconSize} color={iconColor} />
    </View>
  );
}

const styles = StyleSheet.create({
  square: {
    padding: 4,
    borderRadius: 8,
    alignItems: "center",
    justifyContent: "center",
  },
});
