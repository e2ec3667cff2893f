import { Files } from "@/constants/domain";
import { DeepLinkTypes } from "@/constants/views";

export const isValidUrl = (url = "") => /^https?:\/\//i.test(url);

/** Returns null for an invalid address, like `URL.parse`, which browsers from before 2024 lack. */
export function parseUrl(url: string): URL | null {
  try {
    return new URL(url);
  } catch {
    return null;
  }
}

/** Whether `url` has the origin of `base` and a path below that of `base`. */
export function isUrlUnder(url: string, base: string): boolean {
  const [target, parent] = [parseUrl(url), parseUrl(base)];
  if (!target || !parent) return false;
  return target.origin === parent.origin && target.pathname.startsWith(parent.pathname.replace(/\/?$/, "/"));
}

/** The address with its scheme in lower case. */
export function normalizeProtocol(url: string): string {
  return url.replace(/^[^:]*(?=:)/, (scheme) => scheme.toLowerCase());
}

export function removeProtocol(url = ""): string {
  return url.replace(/^(\w+:)?\/\//, "");
}

/** Removes the slashes at both ends, and all spaces. */
export const stripTrailingSlashes = (url = "") => url.replace(/ /g, "").replace(/^\/+|\/+$/g, "");

export function getScheme(url: string): string | null {
  return /[a-z0-9+.-]+(?=:)/i.exec(url)?.[0] ?? null;
}

/** The host without a leading "www.". */
export function getHostName(url: string): string | null {
  return /:\/\/(?:www\d?\.)?(.[^/:]+)/i.exec(url)?.[1] ?? null;
}

/** Public suffixes under ".cn", each for a type of owner or a province. */
const chineseSuffix =
  /^(ac|com|edu|gov|mil|net|org|ah|bj|cq|fj|gd|gs|gx|gz|ha|hb|he|hi|hk|hl|hn|jl|js|jx|ln|mo|nm|nx|qh|sc|sd|sh|sn|sx|tj|tw|xj|xz|yn|zj)\.cn$/;

/** Returns the cookie domain that the host shares with its sibling hosts. */
export function getDomain(url: string): string | null {
  const host = getHostName(url);
  // A numeric address has no parent domain, so its cookies belong to the address alone.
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

/** Returns the post that a link of the service refers to. The link may lack the server. */
export function matchDeepLink(url: string, serverUrl: string, siteUrl: string): DeepLink | null {
  const base = serverUrl || siteUrl;
  if (!url || !base) return null;
  const fullUrl = url.includes(base) ? url : base + url;
  const server = removeProtocol(base).replace(/\W/g, "\\$&");
  const [, teamName, postId] = new RegExp(`${server}/([^/]+)/pl/(\\w+)`).exec(fullUrl) ?? [];
  return teamName && postId ? { type: DeepLinkTypes.PERMALINK, teamName, postId } : null;
}

/** Returns the first link of a message that is neither in code nor in a picture. Empty when there is none. */
export function extractFirstLink(text: string): string {
  const plain = text.replace(/`[^`]*`/g, "").replace(/!\[[^\]]*\]\([^)]*\)/g, "");
  const link = /(?:^|\s|<br\/?>)((?:https?|ftp):\/\/[-\w+\u2019&@#/%?=()~|!:,.;]*[-\w+&@#/%=()~|])/i.exec(
    plain,
  );
  return link?.[1] ?? "";
}

const imagePattern = new RegExp(`[.=](${Files.IMAGE_TYPES.join("|")})$`);

export const isImageLink = (url: string) => imagePattern.test(url.split("?")[0]!);

/** A long address without its middle. */
export const getShortenedURL = (url = "", length = 27) =>
  `${url.length > 35 ? `${url.slice(0, 10)}...${url.slice(url.length - length + 14)}` : url}/`;

/** Turns a text into a part of an address: "Été à Paris" becomes "ete-a-paris". */
export function cleanUpUrlable(text: string): string {
  return text
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .trim()
    .replace(/-/g, " ")
    .replace(/[^\w\s]/g, "")
    .toLowerCase()
    .replace(/\s/g, "-")
    .replace(/-{2,}/, "-")
    .replace(/^-+|-+$/g, "");
}

export const isYoutubeLink = (text: string) =>
  /https?:\/\/(?:(?:(?:www|m)\.)?youtube\.com\/(?:v\/|watch|embed\/|user\/)|youtu\.be\/)/i.test(text);

/** Accepts addresses to watch and to embed, and short ones. */
export function getYouTubeVideoId(link: string): string {
  const id =
    /youtube\.com\/watch\?(?:[^#\s]*&)?v=([\w-]{6,11})/i.exec(link) ??
    /youtube\.com\/embed\/([\w-]{6,11})/i.exec(link) ??
    /youtu\.be\/([\w-]{6,11})/i.exec(link);
  return id?.[1] ?? "";
}
