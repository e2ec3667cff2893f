import { loadAsync } from "expo-font";

/** Makes font files known under the names given; texts that were drawn before keep their old font on phones. */
export const loadFonts = (files: Record<string, number>): Promise<void> => loadAsync(files);
