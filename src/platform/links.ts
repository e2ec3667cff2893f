import Constants from "expo-constants";
import { Linking, Platform } from "react-native";

/** The link that started the app, or null. */
export async function getInitialLink(): Promise<string | null> {
  return (await Linking.getInitialURL()) ?? null;
}

/** Links that reach the app while it runs. */
export function onLink(listener: (url: string) => void): () => void {
  const subscription = Linking.addEventListener("url", ({ url }) => listener(url));
  return () => subscription.remove();
}

/**
 * Hands a link to the app that is in charge of it; false when it was not opened. Links come from messages
 * and settings of others, so only some schemes are let through: unless others are given, those of web pages,
 * mail, phone numbers and the app's own links.
 */
export async function openLink(url: string, schemes = openableSchemes()): Promise<boolean> {
  if (!isOpenable(url, schemes)) return false;
  try {
    // What another program opens would leave an empty tab in front of the app.
    if (Platform.OS === "web" && !/^https?:/i.test(url)) location.assign(url);
    else await Linking.openURL(url);
    return true;
  } catch {
    return false;
  }
}

export function isOpenable(url: string, schemes = openableSchemes()): boolean {
  const scheme = /^([a-z][a-z0-9+.-]*):/i.exec(url)?.[1]?.toLowerCase();
  return scheme !== undefined && schemes.includes(scheme);
}

function openableSchemes(): string[] {
  return ["http", "https", "mailto", "tel"].concat(Constants.expoConfig?.scheme ?? []);
}
