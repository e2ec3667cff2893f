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
  /** What a press does; without it a press closes the modal on top. */
  backAction?: () => void;
  /** False: the button is the text `backText`. */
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
  // The disc shows only while pressed: the arrow itself stands on the bar's margin.
  arrow: { marginLeft: -8 },
  text: { fontSize: TopBar.BackTextSize, fontWeight: "bold", color: Colors.primary },
});
