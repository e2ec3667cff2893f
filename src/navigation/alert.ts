import { Alert, Platform } from "react-native";
import type { AlertOptions } from "react-native";

import { getAppState, waitUntilActive } from "@/platform/appState";

import { openDialog } from "./Dialogs";
import type { Field } from "./Dialogs";

export interface AlertButton {
  text: string;
  onPress?: () => void;
  style?: "default" | "cancel" | "destructive";
}

/**
 * Shows the phone's native dialog, or the app's own dialog in browsers. A further dialog waits for its turn in browsers,
 * covers the open one on iPhones, and replaces it on Android. In browsers, returns a function that closes the dialog;
 * phones do not support this.
 */
export function alert(
  title: string,
  message = "",
  buttons?: AlertButton[],
  options: AlertOptions = {},
): void | (() => void) {
  const shownButtons = buttons?.length ? buttons : [{ text: "确定" }];
  if (Platform.OS === "web") return openDialog({ title, message, buttons: shownButtons, ...options });
  const show = () => Alert.alert(title, message, shownButtons, options);
  // Phones never show a dialog that is requested in the background, such as the result of a slow request.
  if (getAppState() === "background") void waitUntilActive().then(show);
  else show();
}

export interface PromptOptions extends Field {
  confirmText?: string;
}

/** Asks for one line of text. Returns null when the user cancels. */
export function prompt(
  title: string,
  message = "",
  { confirmText = "确定", ...field }: PromptOptions = {},
): Promise<string | null> {
  return new Promise((resolve) => {
    // The native prompt of iOS can fill in a stored password.
    if (Platform.OS === "ios" && field.secureTextEntry) {
      const buttons = [
        { text: "取消", style: "cancel" as const, onPress: () => resolve(null) },
        { text: confirmText, onPress: (text = "") => resolve(text) },
      ];
      return Alert.prompt(title, message, buttons, "secure-text");
    }
    openDialog({
      title,
      message,
      field,
      buttons: [
        { text: "取消", style: "cancel" },
        { text: confirmText, onPress: (text = "") => resolve(text) },
      ],
      onDismiss: () => resolve(null),
    });
  });
}
