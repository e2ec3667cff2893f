import {
  Children,
  Fragment,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  type ComponentProps,
  type ReactNode,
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
  /** Whether a multiline field is as high as its text. */
  grows?: boolean;
};

const { base, input, growing } = StyleSheet.create({
  // Phone manufacturers replace Android's system font; Roboto keeps the layout the same on all phones.
  base: Platform.OS === "android" ? { fontFamily: "Roboto" } : {},
  // The cursor shows the focus. Browsers would also draw a focus ring, unless the outline has a style of its own.
  input: { outlineStyle: "solid", outlineWidth: 0 },
  // Phones let a field grow by themselves.
  growing: Platform.OS === "web" ? ({ fieldSizing: "content" } as TextStyle) : {},
});

/** All text of the app. Layouts are designed for fixed sizes, so the phone's font scaling is off. */
export function Text({ style, children, ...props }: TextProps) {
  const AnyText = Platform.OS === "web" && props.onLongPress ? LongPressText : NativeText;
  return (
    <AnyText allowFontScaling={false} style={[base, style]} {...props}>
      {Platform.OS === "web" ? separateTexts(children) : children}
    </AnyText>
  );
}

const isString = (child: ReactNode) => typeof child === "string" || typeof child === "number";

/** For what a component writes inside a `Text`, which `separateTexts` cannot see. */
export const TextPart = Platform.OS === "web" ? "span" : Fragment;

/**
 * Gives each text an element of its own. Browsers that translate the page replace its text nodes, and React can then
 * neither update nor remove them, unless they are all that their element contains.
 */
function separateTexts(children: ReactNode) {
  if (typeof children === "string") return children;
  const parts = Children.toArray(children);
  if (parts.every(isString)) return parts.join("");
  return Children.map(children, (child) => (isString(child) ? <span>{child}</span> : child));
}

/** A text that screen readers speak when it appears. */
export function AlertText({ children, ...props }: TextProps & { children: string }) {
  useAlert(children);
  return (
    <Text accessibilityRole="alert" {...props}>
      {children}
    </Text>
  );
}

const LONG_PRESS_MS = 500;

/** A text that detects long presses itself, as browsers do not report them. The right mouse button does the same. */
function LongPressText({ onLongPress, ...props }: TextProps) {
  const handleLongPress = useStableCallback((event: GestureResponderEvent) => onLongPress?.(event));
  // Some browsers also open the context menu on a long press, which would be a second call.
  const [handleOnce] = useState(() => preventDoubleTap(handleLongPress));
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const stop = () => clearTimeout(timer.current);
  useEffect(() => stop, []);
  const webProps: ViewProps & { onContextMenu(event: GestureResponderEvent): void } = {
    // Elements around the text must not handle the press.
    onStartShouldSetResponder: () => true,
    onResponderGrant: (event) => void (timer.current = setTimeout(() => handleOnce(event), LONG_PRESS_MS)),
    onResponderRelease: stop,
    onResponderTerminate: stop,
    onContextMenu(event) {
      event.preventDefault();
      event.stopPropagation();
      handleOnce(event);
    },
  };
  return <NativeText {...(webProps as TextProps)} {...props} />;
}

/** Whether any field has the focus. */
export const isTyping = () => {
  const { State } = NativeTextInput;
  return !!(Platform.OS === "web" ? State.currentlyFocusedField() : State.currentlyFocusedInput());
};

export function TextInput({
  style,
  grows = false,
  maxLength,
  selectTextOnFocus,
  onFocus,
  onChangeText,
  ...props
}: TextInputProps) {
  const isMeasured = grows && Platform.OS === "web" && !CSS.supports("field-sizing", "content");
  const Input = isMeasured ? MeasuredInput : NativeTextInput;
  const selection = useStartAtEnd(props);
  return (
    <Input
      allowFontScaling={false}
      // The number pads of iPhones have no return key, and the button that is added has an English label by default.
      inputAccessoryViewButtonLabel={props.returnKeyType === "next" ? "下一项" : "完成"}
      selection={selection}
      maxLength={isTooLong(maxLength, props.value) ? undefined : maxLength}
      selectTextOnFocus={Platform.OS !== "web" && selectTextOnFocus}
      onFocus={(event) => {
        if (Platform.OS === "web" && selectTextOnFocus)
          selectText(event.target as unknown as HTMLInputElement);
        onFocus?.(event);
      }}
      onChangeText={(text) => onChangeText?.(props.multiline ? text : toSingleLine(text))}
      style={[base, input, grows && growing, style]}
      {...props}
    />
  );
}

/**
 * Selects the text of a field once the browser has placed the cursor, but before the first key. On a busy computer, the
 * timer comes later than the first digits of a new number, and the next digit would replace them.
 */
function selectText(field: HTMLInputElement) {
  const select = () => {
    clearTimeout(timer);
    field.removeEventListener("keydown", select);
    if (document.activeElement === field) field.select();
  };
  const timer = setTimeout(select);
  field.addEventListener("keydown", select);
}

/**
 * Whether a field was given a text that exceeds its limit, such as a message that becomes a reminder. The limit is meant
 * for typing. Android would also cut the given text, without reporting it, so the sent text would differ from the one
 * shown. iPhones would not let the user delete single characters, because the rest would still be too long.
 */
const isTooLong = (maxLength = Infinity, value = "") => Platform.OS !== "web" && value.length > maxLength;

/**
 * Removes the line breaks of a pasted text, as browsers do. Android only shows them as spaces, so a name would be saved
 * with line breaks, and lists would show only its first line.
 */
const toSingleLine = (text: string) => text.replace(/[\r\n]+$/, "").replace(/[\r\n]+/g, " ");

/** Puts the cursor at the end of a multiline field that opens for typing. Browsers would put it before the text. */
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
    // Keeps the page from getting lower, and so from scrolling, while the field is measured.
    area.style.marginBottom = area.style.height;
    area.style.height = "auto";
    area.style.height = `${area.scrollHeight}px`;
    area.style.marginBottom = "";
  }, [props.value]);
  return <NativeTextInput ref={field} numberOfLines={1} {...props} />;
}
