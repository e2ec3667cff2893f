import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { TopBar } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { BottomSheet } from "@/ui/kit/dialogs/BottomSheet";

interface Props {
  componentId: string;
  /** The name of the sheet for screen readers. */
  label: string;
  onConfirm: () => void;
  onCancel?: () => void;
  /** Called when the sheet has slid out after a cancel. */
  onCancelled?: () => void;
  /** The wheels. */
  children: ReactNode;
}

/** A bottom sheet for a picker with wheels. It closes itself on both confirm and cancel. */
export function WheelSheet({ onConfirm, onCancel, onCancelled, children, ...sheet }: Props) {
  return (
    <BottomSheet {...sheet} onDismiss={onCancel} onDismissed={onCancelled}>
      {({ leave, finish }) => (
        <>
          <View style={styles.bar}>
            <Pressable accessibilityRole="button" hitSlop={10} onPress={leave}>
              <Text style={[styles.button, styles.cancel]}>取消</Text>
            </Pressable>
            <Pressable accessibilityRole="button" hitSlop={10} onPress={() => finish(onConfirm)}>
              <Text style={styles.button}>确定</Text>
            </Pressable>
          </View>
          {children}
        </>
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  bar: {
    height: 52,
    paddingHorizontal: TopBar.PaddingHorizontal,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  button: { fontSize: 17, color: Colors.primary },
  cancel: { color: Colors.textWeak },
});
