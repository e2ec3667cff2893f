import { RuntimeState } from "@/navigation/runtimeState";
import { clearCookies } from "@/platform/cookies";
import { getCredentials, removeCredentials, setCredentials } from "@/platform/credentials";
import { FileLogger } from "@/platform/fileLog";
import { getItem, removeItem, setItem } from "@/platform/storage";

import { getCSRFCookie, persistCookies } from "./cookies";
import { rest } from "./requests";

const URL_KEY = "@currentServerUrl";

export interface AppCredentials {
  url: string;
  deviceToken: string;
  userId: string;
  token: string;
  csrf: string;
}

// Writes run one after another, because a sign-in right after a sign-out must have its session stored, not removed.
let lastWrite: Promise<void> = Promise.resolve();
const writeInOrder = (write: () => Promise<void>) => (lastWrite = lastWrite.then(write));

/** The server of the stored session. */
export function getCurrentServerUrl(): Promise<string | null> {
  return getItem(URL_KEY);
}

/** Stores the session for the next start. A failure is only logged, because the user stays signed in until then. */
export async function setAppCredentials(
  deviceToken: string | null | undefined,
  userId: string,
  token: string,
  csrf: string | null,
  serverUrl: string,
): Promise<void> {
  if (!userId || !serverUrl || !token) return;
  await writeInOrder(async () => {
    // Removed first: if the new session cannot be stored, the next start must not open the previous user's session.
    await succeeds(removeCredentials(serverUrl));
    await write({ url: serverUrl, deviceToken: deviceToken ?? "", userId, token, csrf: csrf ?? "" });
  });
}

async function write({ url, deviceToken, userId, token, csrf }: AppCredentials): Promise<void> {
  RuntimeState.currentServerUrl = url;
  try {
    await setItem(URL_KEY, url);
    await setCredentials(url, [deviceToken, userId, csrf].join(", "), token);
    await persistCookies(url);
  } catch (error) {
    FileLogger.error("could not set credentials, error: ", error);
  }
}

rest.onTokenRenewed = (formerToken) => {
  const [token, csrf] = [rest.getToken(), rest.getCSRF()];
  void writeInOrder(async () => {
    const stored = await read();
    // A sign-in that is still in progress stores its session itself.
    if (stored?.token === formerToken) await write({ ...stored, token, csrf: csrf || stored.csrf });
  });
};

/** Returns the stored session or null, without changing the current session. */
export async function readAppCredentials(): Promise<AppCredentials | null> {
  await lastWrite;
  return read();
}

async function read(): Promise<AppCredentials | null> {
  try {
    const url = await getCurrentServerUrl();
    const stored = url && (await getCredentials(url));
    if (!stored) return null;
    const [deviceToken = "", userId = "", csrf = ""] = stored.username.split(",").map(normalizeStored);
    const token = normalizeStored(stored.password);
    return token ? { url, deviceToken, userId, token, csrf } : null;
  } catch {
    return null;
  }
}

/** Older versions of the app stored missing values as these words. */
const normalizeStored = (text: string) => (/^\s*(undefined|null)\s*$/.test(text) ? "" : text.trim());

/** Starts to use the stored session, if there is one. */
export async function getAppCredentials(): Promise<AppCredentials | null> {
  const stored = await readAppCredentials();
  if (!stored) return null;
  RuntimeState.currentServerUrl = stored.url;
  // The phone may have got another token since the sign-in.
  RuntimeState.deviceToken ||= stored.deviceToken;
  rest.setUrl(stored.url);
  rest.setUserId(stored.userId);
  rest.setToken(stored.token);
  if (stored.csrf) rest.setCSRF(stored.csrf);
  return stored;
}

/**
 * Ends the session on this device. If the stored session has another token, it stays, and so do the cookies: in a
 * browser, this means that somebody has signed in in another tab.
 */
export async function removeAppCredentials(): Promise<void> {
  const token = rest.getToken();
  rest.forgetSession();

  await writeInOrder(async () => {
    const stored = await read();
    if (stored && stored.token !== token) return;
    const url = (await getCurrentServerUrl().catch(() => null)) ?? RuntimeState.currentServerUrl;
    RuntimeState.currentServerUrl = null;
    // The URL is removed first, because the next start needs it to find the rest.
    const removed = [
      await succeeds(removeItem(URL_KEY)),
      !url || (await succeeds(removeCredentials(url))),
      await succeeds(clearCookies()),
    ];
    if (removed.every(Boolean)) FileLogger.info("credentials removed!");
  });
}

async function succeeds(removal: Promise<void>): Promise<boolean> {
  try {
    await removal;
    return true;
  } catch (error) {
    FileLogger.error("could not remove credentials, error: ", error);
    return false;
  }
}

/** Uses the CSRF token from the cookie, because some responses send it only there. */
export async function setCSRFFromCookie(url: string): Promise<void> {
  const csrf = await getCSRFCookie(url);
  if (csrf) rest.setCSRF(csrf);
}
