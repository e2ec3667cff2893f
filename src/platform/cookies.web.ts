import type { Cookie } from "./cookies";

export type { Cookie };

// A page sees only the cookies of its own address, and none that the service hides from scripts.

export async function getCookies(url: string): Promise<Record<string, Cookie | undefined>> {
  const cookies: Record<string, Cookie> = {};
  if (isOwnHost(url)) {
    for (const pair of document.cookie.split("; ").filter(Boolean)) {
      const [name = "", ...value] = pair.split("=");
      cookies[name] ??= { name, value: value.join("=") };
    }
  }
  return cookies;
}

export async function setCookie(url: string, cookie: Cookie): Promise<void> {
  const { name, value, domain, path = "/", expires } = cookie;
  // Browsers refuse a domain that does not include the page's host, and any for "localhost" and IP addresses.
  const isOwnDomain = domain && ownDomains().includes(domain.replace(/^\./, ""));
  // Another host gets the cookie only through a domain that includes both.
  if (!isOwnDomain && !isOwnHost(url)) return;
  const attributes = [`${name}=${value}`, `path=${path}`];
  if (isOwnDomain) attributes.push(`domain=${domain}`);
  if (expires) attributes.push(`expires=${new Date(expires).toUTCString()}`);
  document.cookie = attributes.join("; ");
}

export async function clearCookies(): Promise<void> {
  Object.keys(await getCookies(location.href)).forEach(expire);
}

/** The browser adds the cookies to every request by itself. */
export async function getCookieHeader(_url: string): Promise<string> {
  return "";
}

function isOwnHost(url: string): boolean {
  return new URL(url, location.href).hostname === location.hostname;
}

/** The page's host and the domains above it: "a.b.com" gives "a.b.com" and "b.com". */
function ownDomains(): string[] {
  const labels = location.hostname.split(".");
  if (/^\d+$/.test(labels.at(-1) ?? "")) return [];
  return labels.slice(0, -1).map((_, i) => labels.slice(i).join("."));
}

/** Scripts cannot see for which domain a cookie was set, so all are tried. */
function expire(name: string): void {
  const expiredCookie = `${name}=; path=/; max-age=0`;
  document.cookie = expiredCookie;
  for (const domain of ownDomains()) document.cookie = `${expiredCookie}; domain=${domain}`;
}
