import { useEffect, useState, useSyncExternalStore } from "react";
import type { PropsWithChildren } from "react";
import { Pressable, ScrollView, StyleSheet, View, type ViewInstance } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { KeyboardLayout } from "@/platform/keyboardLayout";
import { Text, TextInput } from "@/platform/text";
import type { TextInputProps } from "@/platform/text";

import { dialogStyles } from "./dialogStyles";
import { MotionView } from "./MotionView";
import { DIALOG, addBackGuard } from "./nav";
import { TapBlocker } from "./TapBlocker";

export type Field = Pick<TextInputProps, "placeholder" | "defaultValue" | "secureTextEntry" | "keyboardType">;

interface Button {
  text: string;
  style?: "default" | "cancel" | "destructive";
  /** When omitted, the button closes the dialog and calls its `onDismiss`. */
  onPress?: (text?: string) => void;
}

interface Dialog {
  id: number;
  title: string;
  message: string;
  buttons: Button[];
  /** A text field, whose text is passed to `onPress`. */
  field?: Field;
  cancelable?: boolean;
  onDismiss?: () => void;
}

let queue: Dialog[] = [];
let lastId = 0;
const watchers = new Set<() => void>();

function setQueue(next: Dialog[]) {
  queue = next;
  for (const watcher of [...watchers]) watcher();
}

/** Shows a dialog after those that are already open. Returns a function that closes it. */
export function openDialog(dialog: Omit<Dialog, "id">): () => void {
  const id = ++lastId;
  setQueue([...queue, { ...dialog, id }]);
  return () => setQueue(queue.filter((other) => other.id !== id));
}

export function watchDialogs(watcher: () => void) {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
}

const getFirst = () => queue[0];
export const isDialogOpen = () => queue.length > 0;

/** Shows the dialogs one after the other above all other content, which is blocked while a dialog is open. */
export function Dialogs({ children }: PropsWithChildren) {
  const dialog = useSyncExternalStore(watchDialogs, getFirst, getFirst);
  const closedCount = dialog ? dialog.id - 1 : lastId;
  return (
    <>
      <MotionView motion="none" blocked={dialog !== undefined}>
        {children}
      </MotionView>
      {dialog && <DialogView key={dialog.id} dialog={dialog} />}
      <TapBlocker steps={-closedCount} />
    </>
  );
}

function DialogView({ dialog }: { dialog: Dialog }) {
  const { title, message, buttons, field, cancelable } = dialog;
  const [text, setText] = useState(field?.defaultValue ?? "");

  const close = (callback?: () => void) => {
    setQueue(queue.filter((other) => other !== dialog));
    callback?.();
  };
  const press = ({ onPress }: Button) => close(onPress ? () => onPress(field && text) : dialog.onDismiss);
  const dismiss = () => close(dialog.onDismiss);
  const cancelButton =
    buttons.length === 1 ? buttons[0] : buttons.find(({ style, onPress }) => style === "cancel" || !onPress);
  // This button gets the focus, so that Enter answers the dialog. It is never a destructive one.
  const defaultButtonIndex = buttons.findLastIndex(({ style }) => style !== "destructive");

  useEffect(() =>
    addBackGuard(DIALOG, () => {
      if (cancelButton) press(cancelButton);
      else if (cancelable) dismiss();
      return true;
    }),
  );

  return (
    <MotionView motion="fade">
      <KeyboardLayout>
        <View style={dialogStyles.backdrop}>
          <Pressable
            style={StyleSheet.absoluteFill}
            accessible={false}
            tabIndex={-1}
            onPress={cancelable ? dismiss : undefined}
          />
          <View style={[dialogStyles.card, styles.card]} role="alertdialog" aria-modal aria-label={title}>
            <ScrollView style={styles.body} contentContainerStyle={styles.content}>
              {title !== "" && <Text style={dialogStyles.title}>{title}</Text>}
              {message !== "" && <Text style={styles.message}>{message}</Text>}
            </ScrollView>
            {field && (
              <TextInput
                {...field}
                autoFocus
                style={styles.field}
                placeholderTextColor={Colors.textWeak}
                onChangeText={setText}
                onSubmitEditing={() => press(buttons.at(-1)!)}
              />
            )}
            <View style={buttons.length === 2 ? styles.row : undefined}>
              {buttons.map((button, i) => (
                <Pressable
                  key={i}
                  ref={!field && i === defaultButtonIndex ? focus : undefined}
                  accessibilityRole="button"
                  style={({ pressed }) => [
                    styles.button,
                    buttons.length === 2 && styles.half,
                    buttons.length === 2 && i === 1 && styles.second,
                    pressed && dialogStyles.pressed,
                  ]}
                  onPress={() => press(button)}
                >
                  <Text style={[dialogStyles.label, styles[button.style ?? "default"]]}>{button.text}</Text>
                </Pressable>
              ))}
            </View>
          </View>
        </View>
      </KeyboardLayout>
    </MotionView>
  );
}

const focus = (button: ViewInstance | null) => button?.focus();

const line = { borderColor: Colors.line };

const styles = StyleSheet.create({
  card: { maxHeight: "80%" },
  body: { flexGrow: 0 },
  content: { padding: 24, gap: 8 },
  message: { ...Type.note, lineHeight: 20, textAlign: "center" },
  field: {
    height: 40,
    marginHorizontal: 24,
    marginBottom: 24,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 6,
    borderColor: Colors.primary,
    outlineWidth: 0,
    fontSize: 16,
    color: Colors.text,
  },
  row: { flexDirection: "row" },
  button: {
    ...line,
    height: 48,
    borderTopWidth: StyleSheet.hairlineWidth,
    alignItems: "center",
    justifyContent: "center",
    // The color of the focus ring in browsers.
    outlineColor: "#99C2FF",
    outlineOffset: -4,
  },
  half: { flex: 1 },
  second: { borderLeftWidth: StyleSheet.hairlineWidth },
  default: { fontWeight: "600", color: Colors.primary },
  cancel: { color: Colors.textWeak },
  destructive: { fontWeight: "600", color: Colors.danger },
});
