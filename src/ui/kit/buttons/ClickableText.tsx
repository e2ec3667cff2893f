import { Pressable, StyleSheet, type StyleProp, type TextStyle, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { Loading } from "@/ui/kit/pages/Loading";

interface Props {
  text?: string;
  clickable?: boolean;
  /** Shows a spinner instead of the text. */
  processing?: boolean;
  pressFunc?: () => void;
  extraTextStyle?: StyleProp<TextStyle>;
  nonClickableStyle?: StyleProp<TextStyle>;
  extraClickableStyle?: StyleProp<ViewStyle>;
}

export const getClickableTextStyle = (clickable: boolean): TextStyle => ({
  fontSize: 18,
  fontWeight: "bold",
  color: clickable ? Colors.primary : Colors.inactive,
});

/** The text button of a top bar. It is gray unless it is `clickable`. */
export function ClickableText({
  text = "确定",
  clickable = false,
  processing = false,
  pressFunc,
  extraTextStyle,
  nonClickableStyle,
  extraClickableStyle,
}: Props) {
  if (processing) return <Loading size="small" styleOfContainer={styles.processing} />;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={!clickable}
      onPress={pressFunc}
      hitSlop={10}
      style={clickable && extraClickableStyle}
    >
      <Text
        numberOfLines={1}
        style={[getClickableTextStyle(clickable), extraTextStyle, !clickable && nonClickableStyle]}
      >
        {text}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({ processing: { alignItems: "flex-end" } });
