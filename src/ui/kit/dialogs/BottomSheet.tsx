import { useRef, useState, type ReactNode } from "react";
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Colors } from "@/constants/theme";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import { MOTION_MS, MotionView } from "@/navigation/MotionView";
import { useBackOverride } from "@/navigation/useBackOverride";

interface SheetActions {
  /** Slides the sheet out, like a tap outside of it. */
  leave: () => void;
  /** Calls `run` and closes the sheet without an animation. */
  finish: (run: () => void) => void;
}

interface Props {
  componentId: string;
  /** The name of the sheet for screen readers. */
  label: string;
  onDismiss?: () => void;
  /** Called when the sheet has slid out. */
  onDismissed?: () => void;
  style?: StyleProp<ViewStyle>;
  /** The color that covers the screen below. */
  backdropColor?: string;
  children: (actions: SheetActions) => ReactNode;
}

/** A screen with a sheet that slides in from the bottom, over the previous screen. */
export function BottomSheet({
  componentId,
  label,
  onDismiss,
  onDismissed,
  style,
  backdropColor = Colors.backdrop,
  children,
}: Props) {
  const insets = useSafeAreaInsets();
  const [leaving, setLeaving] = useState(false);
  const closing = useRef(false);

  const leave = () => {
    if (closing.current) return;
    closing.current = true;
    setLeaving(true);
    onDismiss?.();
    setTimeout(() => {
      void dismissSpecifiedModal(componentId);
      onDismissed?.();
    }, MOTION_MS);
  };
  const finish = (run: () => void) => {
    if (closing.current) return;
    closing.current = true;
    run();
    void dismissSpecifiedModal(componentId);
  };

  useBackOverride(componentId, leave);

  return (
    <View style={[styles.fill, { backgroundColor: backdropColor }]}>
      <MotionView motion="rise" leaving={leaving}>
        <Pressable accessible={false} tabIndex={-1} style={styles.fill} onPress={leave} />
        <View
          role="dialog"
          aria-modal
          aria-label={label}
          style={[styles.panel, { paddingBottom: 12 + insets.bottom }, style]}
        >
          {/* eslint-disable-next-line react-hooks/refs -- the refs are read on a press, never during a render */}
          {children({ leave, finish })}
        </View>
      </MotionView>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  panel: {
    borderTopLeftRadius: 12,
    borderTopRightRadius: 12,
    backgroundColor: Colors.surface,
  },
});
