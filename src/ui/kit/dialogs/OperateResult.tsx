import { useEffect, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { dismissOverlay } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { useAlert } from "@/platform/announce";
import { hasMouse } from "@/platform/pointer";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";

type Props = ScreenProps<{ success: boolean; result: string; size?: number }>;

/** Shows whether an action succeeded, with a short text. It closes after 3 seconds or on a tap. */
export default function OperateResult({ componentId, success, result, size = 120 }: Props) {
  const [area, setArea] = useState<{ width: number; height: number }>();
  useAlert(result);

  useEffect(() => {
    const timer = setTimeout(() => dismissOverlay(componentId), 3000);
    return () => clearTimeout(timer);
  }, [componentId]);

  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      style={[styles.screen, hasMouse() && styles.letsClicksThrough]}
      onLayout={(event) => setArea(event.nativeEvent.layout)}
      onPress={() => dismissOverlay(componentId)}
    >
      {area && (
        <View
          accessible
          accessibilityRole="alert"
          style={[
            styles.box,
            {
              width: size,
              minHeight: size,
              left: (area.width - size) / 2,
              top: (area.height - size) * 0.382,
            },
          ]}
        >
          <IconFont name={success ? "complete" : "empty_record"} size={47} color={Colors.onFill} />
          <Text style={styles.text}>{result}</Text>
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  // Who works with a mouse may already click on the next field.
  letsClicksThrough: { pointerEvents: "box-none" },
  box: {
    position: "absolute",
    alignItems: "center",
    justifyContent: "center",
    padding: 12,
    borderRadius: 10,
    backgroundColor: "#3A3A3A",
  },
  text: { marginTop: 6, color: Colors.onFill, fontSize: 15, lineHeight: 21, textAlign: "center" },
});
