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

// One after the other: a sign-in right after the sign-out must find its session stored, not removed.
let lastWrite: Promise<void> = Promise.resolve();
const writeInOrder = (write: () => Promise<void>) => (lastWrite = lastWrite.then(write));

/** The server of the stored session. */
export function getCurrentServerUrl(): Promise<string | null> {
  return getItem(URL_KEY);
}

/** Keeps the session for the next start. A failure is only logged: the user stays signed in until then. */
export async function setAppCredentials(
  deviceToken: string | null | undefined,
  userId: string,
  token: string,
  csrf: string | null,
  serverUrl: string,
): Promise<void> {
  if (!userId || !serverUrl || !token) return;
  await writeInOrder(async () => {
    // When the new session cannot be stored, the next start must not open that of the user before.
    await attempt(removeCredentials(serverUrl));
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
    // A sign-in that is not over yet stores its session itself.
    if (stored?.token === formerToken) await write({ ...stored, token, csrf: csrf || stored.csrf });
  });
};

/** The stored session, or null. The session in use stays as it is. */
export async function readAppCredentials(): Promise<AppCredentials | null> {
  await lastWrite;
  return read();
}

async function read(): Promise<AppCredentials | null> {
  try {
    const url = await getCurrentServerUrl();
    const stored = url && (await getCredentials(url));
    if (!stored) return null;
    const [deviceToken = "", userId = "", csrf = ""] = stored.username.split(",").map(written);
    const token = written(stored.password);
    return token ? { url, deviceToken, userId, token, csrf } : null;
  } catch {
    return null;
  }
}

/** Absent values were once stored as these words. */
const written = (text: string) => (/^\s*(undefined|null)\s*$/.test(text) ? "" : text.trim());

/** Takes up the stored session, if there is one. */
export async function getAppCredentials(): Promise<AppCredentials | null> {
  const stored = await readAppCredentials();
  if (!stored) return null;
  RuntimeState.currentServerUrl = stored.url;
  RuntimeState.deviceToken = stored.deviceToken;
  rest.setUrl(stored.url);
  rest.setUserId(stored.userId);
  rest.setToken(stored.token);
  if (stored.csrf) rest.setCSRF(stored.csrf);
  return stored;
}

/**
 * Ends the session on this device. What is stored with another token stays, and the cookies too: in a browser somebody
 * has signed in in another tab.
 */
export async function removeAppCredentials(): Promise<void> {
  const token = rest.getToken();
  rest.forgetSession();

  await writeInOrder(async () => {
    const stored = await read();
    if (stored && stored.token !== token) return;
    const url = (await getCurrentServerUrl().catch(() => null)) ?? RuntimeState.currentServerUrl;
    RuntimeState.currentServerUrl = null;
    // First what the next start looks for: without it the rest is never found.
    const removed = [
      await attempt(removeItem(URL_KEY)),
      !url || (await attempt(removeCredentials(url))),
      await attempt(clearCookies()),
    ];
    if (removed.every(Boolean)) FileLogger.info("credentials removed!");
  });
}

async function attempt(removal: Promise<void>): Promise<boolean> {
  try {
    await removal;
    return true;
  } catch (error) {
    FileLogger.error("could not remove credentials, error: ", error);
    return false;
  }
}

/** Some replies bring the CSRF value as a cookie only. */
export async function setCSRFFromCookie(url: string): Promise<void> {
  const csrf = await getCSRFCookie(url);
  if (csrf) rest.setCSRF(csrf);
}
