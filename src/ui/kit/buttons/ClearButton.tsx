import { Pressable } from "react-native";

import { Colors } from "@/constants/theme";
import { keepFocus } from "@/platform/textEntry";
import { IconFont } from "@/ui/kit/icons/IconFont";

/** A button that clears the field before it. A text field keeps its focus, so the user can type on at once. */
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
