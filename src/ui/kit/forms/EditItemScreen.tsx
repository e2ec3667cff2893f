import { useState } from "react";
import { Platform, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { DISCARD_INPUT_QUESTION } from "@/navigation/useLeaveQuestion";
import { FormScrollView } from "@/platform/formScrollView";
import { AlertText, TextInput, type TextInputProps } from "@/platform/text";
import { hasScreenKeyboard } from "@/platform/textEntry";
import { ClearButton } from "@/ui/kit/buttons/ClearButton";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Page } from "@/ui/kit/pages/Page";

import { getLengthLimit } from "./getLengthLimit";

interface Props extends Pick<TextInputProps, "maxLength" | "keyboardType"> {
  answer: Answer<string>;
  title: string;
  /** The current text. If it is undefined, an empty text counts as a change. */
  value?: string;
  /** Returns what is wrong with a text, or an empty string. */
  check?: (text: string) => string;
  /** Whether "保存" is always enabled and shows what is wrong. Otherwise, it is enabled only for a new, valid text. */
  validatesOnSave?: boolean;
  /** The minimum height of the text field, in lines. */
  numberOfLines?: number;
}

/** A screen for editing a single text. */
export default function EditItemScreen({
  answer,
  title,
  value,
  check,
  validatesOnSave = false,
  numberOfLines = 1,
  maxLength,
  keyboardType,
}: ScreenProps<Props>) {
  const [text, setText] = useState(value);
  const [isSaving, setSaving] = useState(false);
  const typed = text ?? "";
  const limit = getLengthLimit(title, typed, maxLength);
  const problem = limit.problem || check?.(typed);
  const save = useGuardedPress(async () => {
    if (problem) return alert(problem);
    setSaving(true);
    await answer.submit(typed);
    setSaving(false);
  });

  const canSave = validatesOnSave || (text !== value && !problem);
  const isLong = numberOfLines > 1;
  return (
    <Page
      title={title}
      backText="取消"
      leaveQuestion={typed !== (value ?? "") && DISCARD_INPUT_QUESTION}
      right={<ClickableText text="保存" clickable={canSave} processing={isSaving} pressFunc={save} />}
    >
      <FormScrollView contentContainerStyle={styles.page}>
        <View style={[styles.box, isLong && [styles.longBox, { minHeight: 25 * numberOfLines }]]}>
          <TextInput
            aria-label={title}
            autoFocus
            value={typed}
            onChangeText={setText}
            maxLength={limit.maxLength}
            editable={!isSaving}
            // In a single line, Enter hides the keyboard of a phone. With a real keyboard, it saves.
            blurOnSubmit={!isLong && hasScreenKeyboard()}
            onSubmitEditing={canSave && !hasScreenKeyboard() ? save : undefined}
            multiline={isLong}
            grows={isLong}
            autoCapitalize="none"
            underlineColorAndroid="transparent"
            style={[styles.input, isLong && styles.long]}
            keyboardType={keyboardType}
          />
          {typed !== "" && !isSaving && <ClearButton onPress={() => setText("")} />}
        </View>
        {limit.problem !== "" && <AlertText style={styles.problem}>{limit.problem}</AlertText>}
      </FormScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  page: { padding: 16 },
  box: {
    height: 52,
    paddingHorizontal: 12,
    borderRadius: 8,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    backgroundColor: Colors.panel,
  },
  input: { ...Type.row, flex: 1, minWidth: 0, height: "100%", padding: 0 },
  // Grows with its text: a description can have 1200 characters and is read here. The clear button stays at the top.
  longBox: { height: "auto", paddingVertical: 8, alignItems: "flex-start" },
  long: {
    height: "auto",
    alignSelf: "stretch",
    textAlignVertical: "top",
    // On phones, the default line height is right.
    lineHeight: Platform.OS === "web" ? 24 : undefined,
  },
  problem: { ...Type.note, marginTop: 8, color: Colors.danger },
});
