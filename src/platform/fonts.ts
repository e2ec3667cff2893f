import { loadAsync } from "expo-font";

/** Loads fonts under the given names. On phones, texts that are already drawn keep their old font. */
export const loadFonts = (files: Record<string, number>): Promise<void> => loadAsync(files);
