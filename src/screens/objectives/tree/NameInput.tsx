import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Platform, StyleSheet } from "react-native";

import { afterPaint } from "@/common/afterPaint";
import { replaceLineBreaks } from "@/common/characters";
import { Colors } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { TextInput, type TextInputRef } from "@/platform/text";
import { getLengthLimit } from "@/ui/kit/forms/getLengthLimit";
import { useFieldBlur } from "@/ui/kit/forms/useFieldBlur";

interface Props {
  name: string;
  /** The name that the service did not accept the last time. */
  draft?: string;
  /** Called when the field loses focus, with "" if there is no new name. */
  onEnd: (name: string) => void;
  /** Called instead if the node is removed while it contains a new name. */
  onUnsaved: (name: string) => void;
}

/** A field that replaces the name of an objective in its node. */
export function NameInput({ name, draft = name, onEnd, onUnsaved }: Props) {
  const input = useRef<TextInputRef>(null);
  const [text, setText] = useState(draft);
  const [openedAt] = useState(Date.now);
  // A colleague may rename the objective while the field is open. Without input, the new name must stay.
  const [oldName] = useState(name);
  const hasEnded = useRef(false);
  const { maxLength, problem } = getLengthLimit("目标名称", text.trim(), 32);
  // Focuses the field after the tree has moved to it. Otherwise browsers would move it, too, and so out of view. Android
  // opens no keyboard for a field that gets the focus before it is on the screen.
  useEffect(() => {
    const schedule = Platform.OS === "android" ? afterPaint : queueMicrotask;
    schedule(() => input.current?.focus());
  }, []);

  const handleBlur = useFieldBlur(input, () => {
    const trimmed = text.trim();
    // The focus was lost to a second tap on the button that has opened the field, so it is restored.
    if (!trimmed && Date.now() - openedAt < 400) return void setTimeout(() => input.current?.focus());
    hasEnded.current = true;
    // The node has no room for the message while the user types.
    if (problem && trimmed !== oldName) alert(problem);
    onEnd(trimmed === oldName ? "" : trimmed);
  });
  const keepOldName = () => {
    hasEnded.current = true;
    onEnd("");
  };
  const handleUnmount = useEffectEvent(() => {
    const trimmed = text.trim();
    if (!hasEnded.current && trimmed && trimmed !== oldName) onUnsaved(trimmed);
  });
  useEffect(() => () => handleUnmount(), []);
  return (
    <TextInput
      ref={input}
      accessibilityLabel="目标名称"
      value={text}
      onChangeText={(next) => setText(replaceLineBreaks(next))}
      onBlur={handleBlur}
      // While an input method is composing, the key belongs to it.
      onKeyPress={({ nativeEvent }) => {
        const { key, isComposing, keyCode } = nativeEvent as unknown as KeyboardEvent;
        if (name && key === "Escape" && !isComposing && keyCode !== 229) keepOldName();
      }}
      // Otherwise, in browsers, the tree would treat a tap on the text as a tap beside the nodes, and end the renaming.
      onStartShouldSetResponder={() => true}
      placeholder="请输入目标名称"
      placeholderTextColor={Colors.hint}
      maxLength={maxLength}
      multiline
      selectTextOnFocus={text === draft}
      submitBehavior="blurAndSubmit"
      // Browsers support `blurOnSubmit` and `onSubmitEditing` instead. Without the latter, the line break replaces the
      // selected text.
      blurOnSubmit
      onSubmitEditing={() => undefined}
      returnKeyType="done"
      underlineColorAndroid="transparent"
      style={styles.input}
    />
  );
}

const styles = StyleSheet.create({
  input: {
    height: 38,
    padding: 0,
    fontSize: 13,
    lineHeight: 18,
    color: Colors.text,
    textAlign: "center",
    textAlignVertical: "center",
  },
});
