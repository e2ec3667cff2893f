import { DAY } from "@/constants/general";
import { getCookies, setCookie } from "@/platform/cookies";
import { FileLogger } from "@/platform/fileLog";

/** The CSRF value that the service left as a cookie. */
export async function getCSRFCookie(url: string): Promise<string | undefined> {
  return (await getCookies(url).catch(() => undefined))?.QELCSRF?.value;
}

/** Web pages of the service learn from this cookie which enterprise the user works in. */
export async function ensureEnterpriseIdCookie(
  enterpriseId: string,
  url: string,
  domain?: string,
): Promise<void> {
  try {
    const { QELENTERPRISEID: stored, QELUSERID: user } = await getCookies(url);
    if (stored?.value === enterpriseId) return;
    // Where the phone tells it, both cookies end together.
    const expires = user?.expires ?? new Date(Date.now() + 31 * DAY).toISOString();
    await setCookie(url, { name: "QELENTERPRISEID", value: enterpriseId, domain, path: "/", expires });
  } catch (error) {
    FileLogger.error("could not set the enterprise cookie, error: ", error);
  }
}
