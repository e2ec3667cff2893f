import * as Clipboard from "expo-clipboard";

/** Returns false when the system refuses, as browsers do outside a tap. */
export async function copyText(text: string): Promise<boolean> {
  try {
    return await Clipboard.setStringAsync(text);
  } catch {
    return false;
  }
}
