import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { TopBar } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import { MOTION_MS, MotionView } from "@/navigation/MotionView";
import { guardBack, type ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import { chooseDate, getParts, type DateBounds, type DateMode } from "@/ui/kit/forms/dateChoice";
import { DateWheels } from "@/ui/kit/forms/DateWheels";

export interface DatePickerProps extends DateBounds {
  mode?: DateMode;
  /** Where the wheels stand at first; now, unless given. */
  defaultValue?: Date;
  onCancelPress?: () => void;
  onConfirmPress?: (date: Date) => void;
  /** The sheet has slid out after a cancel. */
  handleClose?: () => void;
}

const CONFIRM_DELAY_MS = 100;

/** A sheet from the bottom in which a date or a time is picked. */
export default function DatePicker({
  componentId,
  mode = "datetime",
  defaultValue,
  minDate,
  maxDate,
  minuteStep = 15,
  onCancelPress,
  onConfirmPress,
  handleClose,
}: ScreenProps<DatePickerProps>) {
  const insets = useSafeAreaInsets();
  const bounds = { minDate, maxDate, minuteStep };
  const [date, setDate] = useState(() => chooseDate(getParts(defaultValue ?? new Date()), bounds).date);
  const [leaving, setLeaving] = useState(false);
  const closing = useRef(false);

  const cancel = () => {
    if (closing.current) return;
    closing.current = true;
    setLeaving(true);
    onCancelPress?.();
    setTimeout(() => {
      void dismissSpecifiedModal(componentId);
      handleClose?.();
    }, MOTION_MS);
  };
  const confirm = () => {
    if (closing.current) return;
    closing.current = true;
    void dismissSpecifiedModal(componentId);
    setTimeout(() => onConfirmPress?.(date), CONFIRM_DELAY_MS);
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
        <View role="dialog" aria-modal style={[styles.panel, { paddingBottom: 12 + insets.bottom }]}>
          <View style={styles.bar}>
            <Pressable accessibilityRole="button" hitSlop={10} onPress={cancel}>
              <Text style={[styles.button, styles.cancel]}>取消</Text>
            </Pressable>
            <Pressable accessibilityRole="button" hitSlop={10} onPress={confirm}>
              <Text style={styles.button}>确定</Text>
            </Pressable>
          </View>
          <DateWheels mode={mode} value={date} onChange={setDate} {...bounds} />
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
