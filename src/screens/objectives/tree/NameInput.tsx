import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet } from "react-native";

import { replaceLineBreaks } from "@/common/characters";
import { Colors } from "@/constants/theme";
import { TextInput, type TextInputRef } from "@/platform/text";
import { useFieldBlur } from "@/ui/kit/forms/useFieldBlur";

interface Props {
  name: string;
  /** What the service did not take the last time. */
  draft?: string;
  /** Called when the field is left, with "" when it holds nothing new. */
  onEnd: (name: string) => void;
  /** Called instead when the node goes with what was written. */
  onLost: (name: string) => void;
}

/** Takes the place of the name in its node. */
export function NameInput({ name, draft = name, onEnd, onLost }: Props) {
  const input = useRef<TextInputRef>(null);
  const [text, setText] = useState(draft);
  const [openedAt] = useState(Date.now);
  const hasEnded = useRef(false);
  useEffect(() => input.current?.focus(), []);

  const leave = useFieldBlur(input, () => {
    const written = text.trim();
    // The button that has opened the field was tapped twice.
    if (!written && Date.now() - openedAt < 400) return void setTimeout(() => input.current?.focus());
    hasEnded.current = true;
    onEnd(written === name ? "" : written);
  });
  const go = useEffectEvent(() => {
    const written = text.trim();
    if (!hasEnded.current && written && written !== name) onLost(written);
  });
  useEffect(() => () => go(), []);
  return (
    <TextInput
      ref={input}
      accessibilityLabel="目标名称"
      value={text}
      onChangeText={(next) => setText(replaceLineBreaks(next))}
      onBlur={leave}
      // In browsers the tree would take a tap on the text for one beside its nodes, and end the naming.
      onStartShouldSetResponder={() => true}
      placeholder="请输入目标名称"
      placeholderTextColor={Colors.hint}
      maxLength={32}
      multiline
      selectTextOnFocus={text === draft}
      submitBehavior="blurAndSubmit"
      // Browsers know these two only; without the second the line break takes the place of the selected text.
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
