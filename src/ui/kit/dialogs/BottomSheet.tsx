import { useRef, useState, type ReactNode } from "react";
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Colors } from "@/constants/theme";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import { MOTION_MS, MotionView } from "@/navigation/MotionView";
import { useBackOverride } from "@/navigation/useBackOverride";

interface SheetActions {
  /** Slides the sheet out, as a touch beside it does. */
  leave: () => void;
  /** Takes the sheet away at once, for what comes next. */
  finish: (run: () => void) => void;
}

interface Props {
  componentId: string;
  /** What the sheet is for, for screen readers. */
  label: string;
  onLeave?: () => void;
  /** The sheet has slid out. */
  onLeft?: () => void;
  style?: StyleProp<ViewStyle>;
  /** Over what lies below. */
  backdropColor?: string;
  children: (ways: SheetActions) => ReactNode;
}

/** The screen of a sheet that slides in from the bottom over what lies below. */
export function BottomSheet({
  componentId,
  label,
  onLeave,
  onLeft,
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
    onLeave?.();
    setTimeout(() => {
      void dismissSpecifiedModal(componentId);
      onLeft?.();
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
          {/* eslint-disable-next-line react-hooks/refs -- they are read at a touch, never while drawing */}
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
