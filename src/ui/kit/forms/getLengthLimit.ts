import { Platform } from "react-native";

import { formatMaxLengthMessage } from "./dataFields";

/**
 * Returns the `maxLength` of a text field, and a message if its text is too long. Fields of iPhones have no limit: it would
 * also count the letters of Pinyin that is not converted yet, and so refuse the rest of a short sentence. Too long a text
 * is not cut there either, but left to the checks of the form and the service, so that its end is not lost unnoticed.
 */
export function getLengthLimit(name: string, text: string, maxLength?: number) {
  if (!maxLength || Platform.OS !== "ios") return { maxLength, problem: "" };
  return { problem: text.length > maxLength ? formatMaxLengthMessage(name, maxLength) : "" };
}
