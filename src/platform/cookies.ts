import CookieManager from "@preeternal/react-native-cookie-manager";

export interface Cookie {
  name: string;
  value: string;
  /** Without a domain the cookie belongs to the host of the URL alone. */
  domain?: string;
  path?: string;
  /** ISO 8601. When omitted, the cookie ends with the session. */
  expires?: string;
}

/** The cookies that a request to `url` would carry, by name. */
export function getCookies(url: string): Promise<Record<string, Cookie | undefined>> {
  return CookieManager.get(url);
}

export async function setCookie(url: string, cookie: Cookie): Promise<void> {
  await CookieManager.set(url, cookie);
}

/** Empties the cookie store of the requests and that of the web views. */
export async function clearCookies(): Promise<void> {
  await CookieManager.clearAllStores();
}

/** Value of the "Cookie" header for clients with a cookie store of their own: transfers, images, videos. */
export function getCookieHeader(url: string): Promise<string> {
  return CookieManager.getCookieHeader(url);
}
