import { Platform } from "react-native";

import { DAY } from "@/constants/general";
import { getCookies, setCookie } from "@/platform/cookies";
import { FileLogger } from "@/platform/fileLog";

/** Returns the CSRF token from the service's cookie. */
export async function getCSRFCookie(url: string): Promise<string | undefined> {
  return (await getCookies(url).catch(() => undefined))?.QELCSRF?.value;
}

const inAMonth = () => new Date(Date.now() + 31 * DAY).toISOString();

/**
 * Adds an expiry date to cookies without one. Otherwise iOS deletes them when the app ends, and after the next start,
 * the files and pages that the service shows in a web view would find no signed-in user.
 */
export async function persistCookies(url: string): Promise<void> {
  if (Platform.OS !== "ios") return;
  try {
    for (const cookie of Object.values(await getCookies(url)))
      if (cookie && !cookie.expires) await setCookie(url, { ...cookie, expires: inAMonth() });
  } catch (error) {
    FileLogger.error("could not keep the cookies, error: ", error);
  }
}

/** Sets the cookie that tells the service's web pages which enterprise the user works in. */
export async function ensureEnterpriseIdCookie(
  enterpriseId: string,
  url: string,
  domain?: string,
): Promise<void> {
  try {
    const { QELENTERPRISEID: stored, QELUSERID: user } = await getCookies(url);
    if (stored?.value === enterpriseId) return;
    // Both cookies expire together, if the system reports when the user's cookie does.
    const expires = user?.expires ?? inAMonth();
    await setCookie(url, { name: "QELENTERPRISEID", value: enterpriseId, domain, path: "/", expires });
  } catch (error) {
    FileLogger.error("could not set the enterprise cookie, error: ", error);
  }
}
