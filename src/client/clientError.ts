import type { RequestError } from "@/common/result";

// The words that logs may contain. Other parts of a path can be ids, names or phone numbers of people.
const routeWords = new Set(
  (
    "api v4 users teams scheme name members channels posts reactions commands files preferences hooks incoming " +
    "outgoing oauth apps emoji brand image data_retention jobs plugins roles system timezones schemes " +
    "redirect_location patch mfa password reset send active verify terms_of_service login logout ids usernames me " +
    "username email default sessions revoke all audits device status search switch authorized authorize deauthorize " +
    "tokens disable enable exists unread invite batch stats import schemeRoles direct group convert view " +
    "search_autocomplete thread info flagged pinned pin unpin opengraph actions thumbnail preview link delete logs " +
    "ping config client license websocket webrtc token regen_token autocomplete execute regen_secret policy type " +
    "cancel reload environment s3_test file caches invalidate database recycle compliance reports cluster ldap test " +
    "sync saml certificate public private idp elasticsearch purge_indexes analytics old webapp fake"
  ).split(" "),
);

/** The path and query of `url` with everything personal in them filtered out. */
export function cleanUrlForLogging(baseUrl: string, url: string): string {
  const [path = "", ...query] = url.slice(baseUrl.length).split("?");
  const segments = path.split("/").map((word) => (!word || routeWords.has(word) ? word : "<filtered>"));
  return segments.join("/") + (query.length ? "?<filtered>" : "");
}

type Details = Pick<RequestError, "message" | "intl" | "server_error_id" | "status_code"> & { url: string };

/** A failed request. Its stack begins with the message and the filtered URL; `message` does not contain the URL. */
export class ClientError extends Error implements RequestError {
  readonly url: string;
  readonly intl?: RequestError["intl"];
  readonly server_error_id?: string;
  readonly status_code?: number;

  constructor(baseUrl: string, { message, url, intl, server_error_id, status_code }: Details) {
    super(`${message}: ${cleanUrlForLogging(baseUrl, url)}`);
    // Errors exclude `message` from JSON by default, but reports are written as JSON.
    Object.defineProperty(this, "message", { value: message, enumerable: true });
    this.url = url;
    this.intl = intl;
    this.server_error_id = server_error_id;
    this.status_code = status_code;
  }
}
