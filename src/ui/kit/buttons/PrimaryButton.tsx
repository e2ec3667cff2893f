import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from "react-native";

import { changeOpacity } from "@/common/colors";
import { Colors, ElementColors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { Loading } from "@/ui/kit/pages/Loading";

import { useGuardedPress } from "./useGuardedPress";

interface Props {
  text: string;
  onPress: () => void;
  disabled?: boolean;
  /** Shows a spinner instead of the text and ignores presses. */
  processing?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The button for the main action of a form or page. */
export function PrimaryButton({ text, onPress, disabled = false, processing = false, style }: Props) {
  const press = useGuardedPress(onPress);
  const active = !disabled && !processing;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={text}
      aria-busy={processing}
      disabled={!active}
      onPress={press}
      style={({ pressed }) => [styles.button, active && styles.active, pressed && styles.pressed, style]}
    >
      {processing ? (
        <Loading size="small" />
      ) : (
        <Text style={[styles.text, active && styles.activeText]}>{text}</Text>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    height: 47,
    borderRadius: 8,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: ElementColors.disabledButton,
  },
  active: { backgroundColor: Colors.primary },
  pressed: { backgroundColor: changeOpacity(Colors.primary, 0.8) },
  text: { fontSize: 17, fontWeight: "500", color: Colors.textWeak },
  activeText: { color: Colors.onFill },
});
