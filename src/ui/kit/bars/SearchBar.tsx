import { memo, useImperativeHandle, useRef, type Ref } from "react";
import {
  Keyboard,
  Platform,
  Pressable,
  StyleSheet,
  View,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from "react-native";

import { afterPaint } from "@/common/afterPaint";
import { Colors } from "@/constants/theme";
import { Text, TextInput, type TextInputRef } from "@/platform/text";
import { hasScreenKeyboard } from "@/platform/textEntry";
import { ClearButton } from "@/ui/kit/buttons/ClearButton";
import { IconFont } from "@/ui/kit/icons/IconFont";

export interface SearchBarHandle {
  /** `focus` and `blur` have no effect while the bar is inactive, because it has no text field then. */
  focus(): void;
  blur(): void;
}

interface Margins {
  marginTop?: number;
  marginBottom?: number;
  marginLeft?: number;
  marginRight?: number;
}

interface Props extends Margins {
  ref?: Ref<SearchBarHandle>;
  /** Whether the bar has a text field. Otherwise it is a button that calls `onActive`. */
  active?: boolean;
  /** The current text. The parent must update it in `onChangeText`. */
  value?: string;
  onActive?: () => void;
  onChangeText?: (text: string) => void;
  /** Called when the clear button is pressed. */
  onDelete?: () => void;
  onSearch?: () => void;
  onBlur?: () => void;
  onCancelButtonPress?: () => void;
  showBack?: boolean;
  onBack?: () => void;
  cancelDisplayed?: boolean;
  autoFocus?: boolean;
  editable?: boolean;
  placeholder?: string;
  placeholderTextColor?: string;
  inactiveIconColor?: string;
  searchActiveIconColor?: string;
  extraSearchAreaStyle?: StyleProp<ViewStyle>;
  extraSearchAreaTextInactiveStyle?: StyleProp<TextStyle>;
  extraSearchIconStyle?: StyleProp<TextStyle>;
  extraSearchInputStyle?: StyleProp<TextStyle>;
  extraCancelTextStyle?: StyleProp<TextStyle>;
}

/** The search field that all screens share. */
export const SearchBar = memo(function SearchBar({
  ref,
  active = false,
  value = "",
  onActive,
  onChangeText,
  onDelete,
  onSearch,
  onBlur,
  onCancelButtonPress,
  showBack = false,
  onBack,
  cancelDisplayed = true,
  autoFocus = true,
  editable = true,
  placeholder = "搜索",
  placeholderTextColor = Colors.hint,
  inactiveIconColor = Colors.hint,
  searchActiveIconColor = Colors.icon,
  extraSearchAreaStyle,
  extraSearchAreaTextInactiveStyle,
  extraSearchIconStyle,
  extraSearchInputStyle,
  extraCancelTextStyle,
  marginTop = 0,
  marginBottom = 0,
  marginLeft = 12,
  marginRight = 12,
}: Props) {
  const input = useRef<TextInputRef>(null);
  useImperativeHandle(
    ref,
    () => ({ focus: () => input.current?.focus(), blur: () => input.current?.blur() }),
    [],
  );
  const bar = [styles.bar, { marginTop, marginBottom, marginLeft, marginRight }];

  if (!active) {
    return (
      <View style={bar}>
        <Pressable
          accessibilityRole="button"
          onPress={onActive}
          style={[styles.area, styles.inactive, extraSearchAreaStyle]}
        >
          <IconFont name="search" size={14} color={inactiveIconColor} />
          <Text style={[styles.hint, extraSearchAreaTextInactiveStyle]}>{placeholder}</Text>
        </Pressable>
      </View>
    );
  }

  const search = () => {
    if (hasScreenKeyboard()) {
      input.current?.blur();
      Keyboard.dismiss();
    }
    onSearch?.();
  };
  const clear = () => {
    onDelete?.();
    // With a real keyboard, the next words follow at once, even if the field has lost the focus to a result.
    if (!hasScreenKeyboard()) input.current?.focus();
  };
  const cancel = () => {
    Keyboard.dismiss();
    if (onCancelButtonPress) afterPaint(onCancelButtonPress);
  };
  return (
    <View style={bar}>
      {showBack && (
        <Pressable accessibilityRole="button" accessibilityLabel="返回" onPress={onBack} style={styles.back}>
          <IconFont name="chevron-thin-left" size={20} color={Colors.textWeak} />
        </Pressable>
      )}
      <View style={[styles.area, extraSearchAreaStyle]}>
        <IconFont
          name="search"
          size={14}
          color={searchActiveIconColor}
          style={[styles.magnifier, extraSearchIconStyle]}
        />
        <TextInput
          ref={input}
          accessibilityLabel={placeholder}
          value={value}
          onChangeText={onChangeText}
          onBlur={onBlur}
          onSubmitEditing={search}
          // With a real keyboard, the user can go on typing after Enter.
          blurOnSubmit={hasScreenKeyboard()}
          autoFocus={autoFocus}
          editable={editable}
          placeholder={placeholder}
          placeholderTextColor={placeholderTextColor}
          autoCorrect={false}
          autoCapitalize="none"
          returnKeyType="search"
          enablesReturnKeyAutomatically
          underlineColorAndroid="transparent"
          style={[styles.input, extraSearchInputStyle]}
        />
        {value !== "" && (
          <View style={styles.clear}>
            <ClearButton onPress={clear} />
          </View>
        )}
      </View>
      {cancelDisplayed && (
        <Pressable accessibilityRole="button" onPress={cancel} hitSlop={10}>
          <Text style={[styles.cancel, extraCancelTextStyle]}>取消</Text>
        </Pressable>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  bar: { flexDirection: "row", alignItems: "center" },
  area: {
    flex: 1,
    height: 36,
    borderRadius: 12,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: Colors.panel,
  },
  inactive: { justifyContent: "center" },
  hint: { marginLeft: 6, fontSize: 14, color: Colors.hint },
  back: { width: 30 },
  magnifier: { marginLeft: 14, marginRight: 6, pointerEvents: "none" },
  input: {
    flex: 1,
    minWidth: 0,
    marginRight: 6,
    paddingVertical: 0,
    // In browsers, a click on the magnifier, which takes 34 points, or above or below the text also gives the focus.
    ...(Platform.OS === "web" && { height: "100%", marginLeft: -34, paddingLeft: 34 }),
    outlineWidth: 0,
    fontSize: 14,
    color: Colors.text,
  },
  clear: { marginRight: 14 },
  cancel: { marginLeft: 20, fontSize: 17, color: Colors.primary },
});
