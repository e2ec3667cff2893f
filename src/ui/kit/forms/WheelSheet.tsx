import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { TopBar } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import { MOTION_MS, MotionView } from "@/navigation/MotionView";
import { guardBack } from "@/navigation/nav";
import { Text } from "@/platform/text";

interface Props {
  componentId: string;
  /** What is chosen here, for screen readers. */
  label: string;
  onConfirm: () => void;
  onCancel?: () => void;
  /** The sheet has slid out after a cancel. */
  onCancelled?: () => void;
  /** The wheels. */
  children: ReactNode;
}

/** The screen of a picker with wheels: it slides in from the bottom, and closes itself either way. */
export function WheelSheet({ componentId, label, onConfirm, onCancel, onCancelled, children }: Props) {
  const insets = useSafeAreaInsets();
  const [leaving, setLeaving] = useState(false);
  const closing = useRef(false);

  const cancel = () => {
    if (closing.current) return;
    closing.current = true;
    setLeaving(true);
    onCancel?.();
    setTimeout(() => {
      void dismissSpecifiedModal(componentId);
      onCancelled?.();
    }, MOTION_MS);
  };
  const confirm = () => {
    if (closing.current) return;
    closing.current = true;
    onConfirm();
    void dismissSpecifiedModal(componentId);
  };

  const onBack = useEffectEvent(cancel);
  useEffect(() => {
    return guardBack(componentId, () => {
      onBack();
      return true;
    });
  }, [componentId]);

  return (
    <View style={styles.backdrop}>
      <MotionView motion="rise" leaving={leaving}>
        <Pressable accessible={false} tabIndex={-1} style={styles.outside} onPress={cancel} />
        <View
          role="dialog"
          aria-modal
          aria-label={label}
          style={[styles.panel, { paddingBottom: 12 + insets.bottom }]}
        >
          <View style={styles.bar}>
            <Pressable accessibilityRole="button" hitSlop={10} onPress={cancel}>
              <Text style={[styles.button, styles.cancel]}>取消</Text>
            </Pressable>
            <Pressable accessibilityRole="button" hitSlop={10} onPress={confirm}>
              <Text style={styles.button}>确定</Text>
            </Pressable>
          </View>
          {children}
        </View>
      </MotionView>
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, backgroundColor: Colors.backdrop },
  outside: { flex: 1 },
  panel: {
    borderTopLeftRadius: 12,
    borderTopRightRadius: 12,
    backgroundColor: Colors.surface,
  },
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
