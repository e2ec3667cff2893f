import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  Animated,
  Easing,
  Platform,
  Pressable,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type StyleProp,
  type TextStyle,
} from "react-native";

import { AppEventBus } from "@/common/appEventBus";
import { Colors } from "@/constants/theme";
import type { MessageDescriptor, MessageValues } from "@/i18n/formatter";
import { dialogStyles } from "@/navigation/dialogStyles";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { useBackOverride } from "@/navigation/useBackOverride";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";
import { FormattedText } from "@/ui/text/FormattedText";

export interface OptionItem {
  /** The literal text, or a message to translate. */
  text: string | (MessageDescriptor & { values?: MessageValues });
  /** Called once the sheet has closed. */
  action?: () => void;
  /** Called at the tap, before the sheet closes. For callers such as `askOption` that await the closing themselves. */
  onChoose?: () => void;
  textStyle?: StyleProp<TextStyle>;
  icon?: GlyphName;
  /** Replaces the default style of the icon. */
  iconStyle?: StyleProp<TextStyle>;
}

export interface OptionsModalProps {
  items: OptionItem[];
  cancelText?: string;
  /** Called when the sheet is canceled by the cancel entry, a tap outside or the back button. */
  onCancelPress?: () => void;
  /** Called when the cancel entry is pressed, before `onCancelPress`. */
  onCancelBtnPress?: () => void;
  /** Called when the sheet has slid out and its dismissal has started. */
  handleClose?: () => void;
}

const SLIDE_MS = 200;
const ACTION_DELAY_MS = 250;

/** A menu of actions in the middle of the screen. */
export default function OptionsModal({
  componentId,
  items,
  cancelText,
  onCancelPress,
  onCancelBtnPress,
  handleClose,
}: ScreenProps<OptionsModalProps>) {
  const { height } = useWindowDimensions();
  const [slideProgress] = useState(() => new Animated.Value(0));
  const closing = useRef(false);

  useEffect(() => slide(slideProgress, 1), [slideProgress]);

  const close = () => {
    if (closing.current) return;
    closing.current = true;
    slide(slideProgress, 0);
    // A timer instead of the animation's callback, which is never called while the app is in the background.
    setTimeout(() => {
      void dismissSpecifiedModal(componentId);
      handleClose?.();
    }, SLIDE_MS);
  };
  const cancel = () => {
    onCancelPress?.();
    close();
  };
  const cancelByEntry = () => {
    onCancelBtnPress?.();
    cancel();
  };
  const choose = (item: OptionItem) => {
    item.onChoose?.();
    if (Platform.OS === "ios") void dismissSpecifiedModal(componentId);
    else close();
    if (item.action) setTimeout(item.action, ACTION_DELAY_MS);
  };
  // One guard for all entries: the card slides away under the finger, so the second of two quick taps may hit another.
  const press = useGuardedPress((handler: () => void) => handler());

  const onCloseEvent = useEffectEvent(close);
  useEffect(() => AppEventBus.on("NAVIGATION_CLOSE_MODAL", () => onCloseEvent()), []);
  useBackOverride(componentId, cancel);

  const translateY = slideProgress.interpolate({ inputRange: [0, 1], outputRange: [height, 0] });
  return (
    <View style={styles.backdrop}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        style={StyleSheet.absoluteFill}
        onPress={() => press(cancel)}
      />
      <Animated.View style={[styles.panel, { transform: [{ translateY }] }]}>
        <View role="menu" style={styles.card}>
          <ScrollView style={styles.list} bounces={false}>
            {items.map((item, i) => (
              <Pressable
                key={i}
                accessibilityRole="menuitem"
                onPress={() => press(() => choose(item))}
                style={({ pressed }) => [styles.row, styles.line, pressed && styles.pressed]}
              >
                <OptionText text={item.text} style={[styles.text, item.textStyle]} />
                {item.icon && <IconFont name={item.icon} size={18} style={item.iconStyle ?? styles.icon} />}
              </Pressable>
            ))}
          </ScrollView>
          <Pressable
            accessibilityRole="menuitem"
            onPress={() => press(cancelByEntry)}
            style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          >
            <OptionText text={cancelText ?? { id: "channel_modal.cancel" }} style={styles.text} />
          </Pressable>
        </View>
      </Animated.View>
    </View>
  );
}

function slide(value: Animated.Value, toValue: number) {
  const easing = toValue ? Easing.out(Easing.cubic) : Easing.in(Easing.cubic);
  Animated.timing(value, { toValue, duration: SLIDE_MS, easing, useNativeDriver: true }).start();
}

function OptionText({ text, style }: { text: OptionItem["text"]; style: StyleProp<TextStyle> }) {
  return typeof text === "string" ? (
    <Text style={style}>{text}</Text>
  ) : (
    <FormattedText {...text} style={style} />
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, backgroundColor: Colors.backdrop },
  panel: { flex: 1, justifyContent: "center", pointerEvents: "box-none" },
  card: {
    maxHeight: "80%",
    marginHorizontal: 30,
    borderRadius: dialogStyles.card.borderRadius,
    overflow: "hidden",
    backgroundColor: Colors.surface,
  },
  list: { flexGrow: 0 },
  row: { padding: 15, flexDirection: "row", alignItems: "center" },
  line: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: Colors.line },
  pressed: { backgroundColor: Colors.pressed },
  text: { flex: 1, fontSize: 16, color: Colors.text },
  icon: { color: "#7f8180" },
});
