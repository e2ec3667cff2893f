import type { ReactNode } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { dialogStyles } from "@/navigation/dialogStyles";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Loading } from "@/ui/kit/pages/Loading";

interface Choice {
  text: string;
  onPress: () => void;
  /** Whether the chosen action is in progress. */
  processing?: boolean;
}

interface Props {
  title?: string;
  children?: ReactNode;
  /** The less prominent button, on the left. */
  no: Choice;
  yes: Choice;
  /** Called on a press outside of the dialog. When omitted, the dialog closes only by a choice. */
  onPressOutside?: () => void;
}

/** A dialog for questions that need more than plain text. Its backdrop fills the screen that renders it. */
export function ChoiceDialog({ title, children, no, yes, onPressOutside }: Props) {
  const disabled = no.processing || yes.processing;
  return (
    <View style={dialogStyles.backdrop}>
      {onPressOutside && (
        <Pressable
          accessible={false}
          tabIndex={-1}
          style={StyleSheet.absoluteFill}
          onPress={onPressOutside}
        />
      )}
      <View style={[dialogStyles.card, styles.card]} role="alertdialog" aria-modal aria-label={title}>
        <ScrollView
          // Otherwise, a tap would close the keyboard, and so end the input below the dialog.
          keyboardShouldPersistTaps="always"
          bounces={false}
          style={styles.body}
          contentContainerStyle={styles.content}
        >
          {title && <Text style={dialogStyles.title}>{title}</Text>}
          {children}
        </ScrollView>
        <View style={styles.choices}>
          <ChoiceButton {...no} disabled={disabled} color={Colors.textWeak} />
          <View style={styles.line} />
          <ChoiceButton {...yes} disabled={disabled} color={Colors.primary} bold />
        </View>
      </View>
    </View>
  );
}

interface ButtonProps extends Choice {
  disabled?: boolean;
  color: string;
  bold?: boolean;
}

function ChoiceButton({ text, onPress, processing, disabled, color, bold }: ButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={text}
      disabled={disabled}
      onPress={useGuardedPress(onPress)}
      style={({ pressed }) => [styles.choice, pressed && dialogStyles.pressed]}
    >
      {processing ? (
        <Loading size="small" color={color} />
      ) : (
        <Text style={[dialogStyles.label, { color }, bold && styles.bold]}>{text}</Text>
      )}
    </Pressable>
  );
}

/** The style for text inside the dialog. */
export const dialogText = { ...Type.note, lineHeight: 22 };

const BORDER = Colors.line;

const styles = StyleSheet.create({
  // In a low window, as on a phone in landscape, the content scrolls, so that the buttons stay visible.
  card: { maxHeight: "100%" },
  body: { flexGrow: 0 },
  content: { padding: 24, gap: 12 },
  choices: { flexDirection: "row", borderTopWidth: StyleSheet.hairlineWidth, borderColor: BORDER },
  line: { width: StyleSheet.hairlineWidth, backgroundColor: BORDER },
  choice: { flex: 1, height: 48, alignItems: "center", justifyContent: "center" },
  bold: { fontWeight: "600" },
});
