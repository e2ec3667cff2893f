import { DeepLinkTypes } from "@/constants/views";

/** The address with its scheme in lower case. */
export function normalizeProtocol(url: string): string {
  return url.replace(/^[^:]*(?=:)/, (scheme) => scheme.toLowerCase());
}

export function removeProtocol(url = ""): string {
  return url.replace(/^(\w+:)?\/\//, "");
}

export function getScheme(url: string): string | null {
  return /[a-z0-9+.-]+(?=:)/i.exec(url)?.[0] ?? null;
}

/** The host without a leading "www.". */
export function getHostName(url: string): string | null {
  return /:\/\/(?:www\d?\.)?(.[^/:]+)/i.exec(url)?.[1] ?? null;
}

/** Under ".cn" these belong to nobody: of a kind of owner, or of a province. */
const chineseSuffix =
  /^(ac|com|edu|gov|mil|net|org|ah|bj|cq|fj|gd|gs|gx|gz|ha|hb|he|hi|hk|hl|hn|jl|js|jx|ln|mo|nm|nx|qh|sc|sd|sh|sn|sx|tj|tw|xj|xz|yn|zj)\.cn$/;

/** The domain of a cookie for all hosts beside the given one. */
export function getDomain(url: string): string | null {
  const host = getHostName(url);
  // A numeric address has no domain above it: its cookies are its own.
  if (!host?.includes(".") || /^[\d.]+$/.test(host)) return host;
  const labels = host.split(".");
  const domain = labels.slice(-2).join(".");
  return `.${chineseSuffix.test(domain) ? labels.slice(-3).join(".") : domain}`;
}

export interface DeepLink {
  type: typeof DeepLinkTypes.PERMALINK;
  teamName: string;
  postId: string;
}

/** The message that an address of our own service names; the address may lack the server. */
export function matchDeepLink(url: string, serverUrl: string, siteUrl: string): DeepLink | null {
  const base = serverUrl || siteUrl;
  if (!url || !base) return null;
  const whole = url.includes(base) ? url : base + url;
  const server = removeProtocol(base).replace(/\W/g, "\\$&");
  const [, teamName, postId] = new RegExp(`${server}/([^/]+)/pl/(\\w+)`).exec(whole) ?? [];
  return teamName && postId ? { type: DeepLinkTypes.PERMALINK, teamName, postId } : null;
}
