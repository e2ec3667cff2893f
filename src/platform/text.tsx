import {
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  type ComponentProps,
  type Ref,
} from "react";
import {
  Platform,
  StyleSheet,
  Text as NativeText,
  TextInput as NativeTextInput,
  type GestureResponderEvent,
  type TextInputInstance,
  type TextStyle,
  type ViewProps,
} from "react-native";

import { preventDoubleTap } from "@/common/preventDoubleTap";
import { useStableCallback } from "@/common/useStableCallback";

import { useAlert } from "./announce";

export type TextProps = ComponentProps<typeof NativeText>;
export type TextInputRef = TextInputInstance;
export type TextInputProps = ComponentProps<typeof NativeTextInput> & {
  ref?: Ref<TextInputRef>;
  /** A multiline field is as high as its text. */
  grows?: boolean;
};

const { base, input, growing } = StyleSheet.create({
  // Android's makers replace the system font; Roboto keeps the layout the same on all of them.
  base: Platform.OS === "android" ? { fontFamily: "Roboto" } : {},
  // The cursor shows the focus. Browsers would draw a frame too, as long as the line's style is their own.
  input: { outlineStyle: "solid", outlineWidth: 0 },
  // Phones let a field grow by themselves.
  growing: Platform.OS === "web" ? ({ fieldSizing: "content" } as TextStyle) : {},
});

/** The only text of the app: layouts are drawn for fixed sizes, so the phone's font scaling is off. */
export function Text({ style, ...props }: TextProps) {
  const AnyText = Platform.OS === "web" && props.onLongPress ? LongPressText : NativeText;
  return <AnyText allowFontScaling={false} style={[base, style]} {...props} />;
}

/** A text that screen readers say when it appears. */
export function AlertText({ children, ...props }: TextProps & { children: string }) {
  useAlert(children);
  return (
    <Text accessibilityRole="alert" {...props}>
      {children}
    </Text>
  );
}

const LONG_PRESS_MS = 500;

/** A text with a long press of its own, which browsers don't tell of; the right mouse button does the same. */
function LongPressText({ onLongPress, ...props }: TextProps) {
  const latest = useStableCallback((event: GestureResponderEvent) => onLongPress?.(event));
  // Some browsers ask for the context menu, too.
  const [open] = useState(() => preventDoubleTap(latest));
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const stop = () => clearTimeout(timer.current);
  useEffect(() => stop, []);
  const web: ViewProps & { onContextMenu(event: GestureResponderEvent): void } = {
    // What lies around the text must not take the press for its own.
    onStartShouldSetResponder: () => true,
    onResponderGrant: (event) => void (timer.current = setTimeout(() => open(event), LONG_PRESS_MS)),
    onResponderRelease: stop,
    onResponderTerminate: stop,
    onContextMenu(event) {
      event.preventDefault();
      event.stopPropagation();
      open(event);
    },
  };
  return <NativeText {...(web as TextProps)} {...props} />;
}

/** Whether any field has the focus. */
export const isTyping = () => {
  const { State } = NativeTextInput;
  return !!(Platform.OS === "web" ? State.currentlyFocusedField() : State.currentlyFocusedInput());
};

export function TextInput({ style, grows = false, maxLength, ...props }: TextInputProps) {
  const isMeasured = grows && Platform.OS === "web" && !CSS.supports("field-sizing", "content");
  const Input = isMeasured ? MeasuredInput : NativeTextInput;
  const selection = useStartAtEnd(props);
  return (
    <Input
      allowFontScaling={false}
      // iPhones have no such key on their number pads, and name the one that is added in English.
      inputAccessoryViewButtonLabel={props.returnKeyType === "next" ? "下一项" : "完成"}
      selection={selection}
      maxLength={wouldTruncate(maxLength, props.value) ? undefined : maxLength}
      style={[base, input, grows && growing, style]}
      {...props}
    />
  );
}

/**
 * A limit is for typing. Android also cuts the text that a field is given, such as a message that becomes a reminder, and
 * tells nobody: what is sent would be another text than the one that is shown.
 */
const wouldTruncate = (maxLength = Infinity, value = "") =>
  Platform.OS === "android" && value.length > maxLength;

/** Where a field of several lines opens for typing, browsers would put the cursor before its text. */
function useStartAtEnd({ autoFocus, multiline, value = "" }: TextInputProps) {
  const [end] = useState({ start: value.length });
  return Platform.OS === "web" && autoFocus && multiline ? end : undefined;
}

/** For browsers that cannot size a field by its text. */
function MeasuredInput({ ref, ...props }: TextInputProps) {
  const field = useRef<TextInputRef>(null);
  useImperativeHandle(ref, () => field.current!);
  useLayoutEffect(() => {
    const area = field.current as unknown as HTMLTextAreaElement;
    area.style.height = "auto";
    area.style.height = `${area.scrollHeight}px`;
  }, [props.value]);
  return <NativeTextInput ref={field} numberOfLines={1} {...props} />;
}
