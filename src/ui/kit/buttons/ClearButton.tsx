import { Pressable } from "react-native";

import { Colors } from "@/constants/theme";
import { keepFocus } from "@/platform/textEntry";
import { IconFont } from "@/ui/kit/icons/IconFont";

/** Empties what stands before it; a text field can be typed into at once. */
export const ClearButton = ({ onPress }: { onPress?: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="清除"
    hitSlop={12}
    onPress={onPress}
    {...keepFocus}
  >
    <IconFont name="Search_deletion" size={15} color={Colors.inactive} />
  </Pressable>
);
