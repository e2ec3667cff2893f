import { memo } from "react";
import { Pressable, StyleSheet } from "react-native";

import { TopBar } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { dismissModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import type { GlyphName } from "@/ui/kit/icons/IconFont";

interface Props {
  /** Called when the button is pressed. When omitted, a press closes the topmost modal. */
  backAction?: () => void;
  /** Set to false to show `backText` instead of the icon. */
  needIcon?: boolean;
  backText?: string;
  iconName?: GlyphName;
  iconColor?: string;
  iconBackground?: string;
  pressBackground?: string;
  disabled?: boolean;
}

/** The left button of a top bar. */
export const BackButton = memo(function BackButton({
  backAction,
  needIcon = true,
  backText,
  iconName = "Return_",
  iconColor = "#121735",
  iconBackground = "rgba(0,0,0,0)",
  pressBackground = Colors.panel,
  disabled = false,
}: Props) {
  const back = useGuardedPress(() => (backAction ? backAction() : dismissModal()));
  if (needIcon) {
    return (
      <IconButton
        accessibilityLabel="返回"
        iconName={iconName}
        iconSize={22}
        iconColor={iconColor}
        color={iconBackground}
        pressColor={pressBackground}
        disabled={disabled}
        onPress={back}
        extraStyles={styles.arrow}
      />
    );
  }
  return (
    <Pressable accessibilityRole="button" disabled={disabled} onPress={back} hitSlop={10}>
      <Text numberOfLines={1} style={styles.text}>
        {backText}
      </Text>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  // Aligns the arrow with the margin of the bar, because the circle around it is visible only while pressed.
  arrow: { marginLeft: -8 },
  text: { fontSize: TopBar.BackTextSize, fontWeight: "bold", color: Colors.primary },
});
