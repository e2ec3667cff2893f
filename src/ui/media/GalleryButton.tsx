import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";

interface Props {
  icon: GlyphName;
  label: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A button that lies over a full-screen picture. */
export const GalleryButton = ({ icon, label, onPress, style }: Props) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={[styles.button, style]}
  >
    <IconFont name={icon} size={24} color={Colors.onFill} />
  </Pressable>
);

const styles = StyleSheet.create({
  button: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: "rgba(128,128,128,0.5)",
  },
});
