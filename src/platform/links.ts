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
 * Opens a link in the app that is in charge of it. Returns false when it was not opened. Links come from other people's
 * messages and settings, so only some schemes are allowed: by default, those of web pages, mail, phone numbers and the
 * app's own links.
 */
export async function openLink(url: string, schemes = openableSchemes()): Promise<boolean> {
  if (!isOpenable(url, schemes)) return false;
  try {
    // In a new tab, a link that another program handles would leave the tab empty in front of the app.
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
