import { StyleSheet, View } from "react-native";

import { IconFont, type GlyphName } from "./IconFont";

interface Props {
  diameter: number;
  /** The color of the circle. */
  color: string;
  iconName: GlyphName;
  iconSize: number;
  iconColor: string;
}

/** An icon in the middle of a colored circle. */
export function CircleIcon({ diameter, color, iconName, iconSize, iconColor }: Props) {
  const disc = { width: diameter, height: diameter, borderRadius: diameter / 2, backgroundColor: color };
  return (
    <View style={[styles.disc, disc]}>
      <IconFont name={iconName} size={iconSize} color={iconColor} />
    </View>
  );
}

const styles = StyleSheet.create({ disc: { alignItems: "center", justifyContent: "center" } });
