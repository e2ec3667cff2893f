import { AppEventBus } from "@/common/appEventBus";
import { parseJson } from "@/common/parse";
import { isUrlUnder } from "@/common/urls";
import { AppConfig } from "@/constants/appConfig";
import type { HttpResponse } from "@/platform/http";
import { sendRequest } from "@/platform/http";
import type { Upload } from "@/platform/upload";
import { uploadFile } from "@/platform/upload";

import { ClientError } from "./clientError";
import { getCSRFCookie } from "./cookies";

/** How many records a page holds before and after the one that it is asked for from. */
export const DEFAULT_LIMIT_BEFORE = 30;
export const DEFAULT_LIMIT_AFTER = 30;

export interface RequestOptions {
  method?: string;
  body?: string | FormData;
  headers?: Record<string, string>;
  /** A token in the reply is that of a new session, which the caller takes up, not a renewed one. */
  opensSession?: boolean;
}

interface FetchResult<T> {
  response: HttpResponse;
  data: T;
}

type Headers = HttpResponse["headers"];

/** The one way to the service's REST interface, and the keeper of the session. */
export class RestClient {
  /** What the service last reported about itself. */
  serverVersion = "";
  clusterId = "";
  csrf: string | null = "";
  /** Hears of another token for the session that goes on. */
  onTokenRenewed: (formerToken: string) => void = () => {};

  private url = "";
  private token = "";
  private userId = "";
  private session = 0;
  private readonly defaultHeaders: Record<string, string> = { "X-Requested-With": "XMLHttpRequest" };
  private includeCookies = true;
  private enableLogging = true;
  private timeout = 30_000;
  private waitsForConnection = false;

  /** Scheme, host, port and perhaps a path, without "/" at the end. */
  getUrl = () => this.url;
  setUrl = (url: string) => void (this.url = url);
  getToken = () => this.token;
  setToken(token: string): void {
    if (token !== this.token) this.session++;
    this.token = token;
  }
  /**
   * Goes up with every sign-in and sign-out, and not with a renewed token. Whoever notes it before a request can tell
   * whether the answer still concerns the session that asked.
   */
  getSession = () => this.session;
  getCSRF = () => this.csrf;
  setCSRF = (csrf: string | null) => void (this.csrf = csrf);
  getUserId = () => this.userId;
  setUserId = (userId: string) => void (this.userId = userId);

  /** Requests from now on carry no token. */
  forgetSession(): void {
    this.setToken("");
    this.userId = "";
    this.csrf = null;
    this.serverVersion = "";
  }

  setUserAgent = (userAgent: string) => void (this.defaultHeaders["User-Agent"] = userAgent);
  setAcceptLanguage = (locale: string) => void (this.defaultHeaders["Accept-Language"] = locale);
  setIncludeCookies = (include: boolean) => void (this.includeCookies = include);
  setEnableLogging = (enable: boolean) => void (this.enableLogging = enable);
  /** How long a request may take, in ms. */
  setRequestTimeout = (timeout: number) => void (this.timeout = timeout);
  /** Whether a request without a network waits for one as long as it may take. */
  setWaitsForConnection = (waits: boolean) => void (this.waitsForConnection = waits);

  getUrlVersion = () => "/api/v1";
  getBaseRoute = () => this.url + this.getUrlVersion();
  // Transfers of files use these addresses themselves.
  getFilesRoute = () => `${this.getBaseRoute()}/files`;
  getFileRoute = (fileId: number) => `${this.getFilesRoute()}/${fileId}`;
  getUploadFormalImageRoute = () => `${this.getBaseRoute()}/images/formal`;
  getFeedbacksRoute = () => `${this.getBaseRoute()}/feedbacks`;

  /** What proves the session to the service. For an address that is not the service's there is nothing to prove. */
  getAuthHeaders(url: string, method = "get"): Record<string, string> {
    if (!isUrlUnder(url, this.url)) return {};
    return {
      ...(this.token && { Authorization: `BEARER ${this.token}` }),
      ...(this.csrf && method.toLowerCase() !== "get" && { "X-CSRF-Token": this.csrf }),
    };
  }

  /** The parsed reply; fails with a `ClientError`. */
  async doFetch<T>(url: string, options: RequestOptions = {}): Promise<T> {
    return (await this.doFetchWithResponse<T>(url, options)).data;
  }

  async doFetchWithResponse<T>(url: string, options: RequestOptions): Promise<FetchResult<T>> {
    // A session that was just opened meanwhile has the newer value.
    if (!this.csrf) {
      const stored = await getCSRFCookie(url);
      this.csrf ||= stored ?? this.csrf;
    }
    const { method = "get", body, headers, opensSession } = options;
    const { session } = this;
    const response = await sendRequest(url, {
      method,
      body,
      headers: {
        ...this.defaultHeaders,
        ...(typeof body === "string" && { "Content-Type": "application/json" }),
        ...this.getAuthHeaders(url, method),
        ...headers,
        ...AppConfig.CustomRequestHeaders,
      },
      credentials: this.includeCookies ? "include" : "omit",
      timeout: this.timeout,
      waitsForConnection: this.waitsForConnection,
    }).catch(() => undefined);
    if (response) this.adoptHttpsRedirect(url, response.url);

    const parsed = parse(response?.text);
    if (!response || !parsed) throw this.invalidResponse(url, response?.text);

    this.readHeaders(response.headers);
    if (!opensSession && session === this.session) this.renewToken(response.headers);
    if (response.ok) return { response, data: parsed.json as T };
    throw this.refusal(url, parsed.json);
  }

  /** Sends a form with a file of this device; fails like every request. */
  async upload<T>(upload: Omit<Upload, "headers">): Promise<T> {
    const { url } = upload;
    const headers = { "X-Requested-With": "XMLHttpRequest", ...this.getAuthHeaders(url, "post") };
    const reply = await uploadFile({ ...upload, headers }).catch(() => undefined);
    const parsed = parse(reply?.body);
    if (!reply || !parsed) throw this.invalidResponse(url, reply?.body);
    // Here a refusal may come with any status: what is uploaded stands in a field of its own, an error has an id.
    const { id } = (parsed.json ?? {}) as { id?: string };
    if (reply.status < 300 && !id) return parsed.json as T;
    throw this.refusal(url, parsed.json);
  }

  /** Reports an error of the app to the service. */
  async logClientError(message: string, level = "ERROR"): Promise<unknown> {
    const url = `${this.getBaseRoute()}/logs`;
    if (!this.enableLogging) throw new ClientError(this.url, { message: "Logging disabled.", url });
    return this.doFetch(url, { method: "post", body: JSON.stringify({ message, level }) });
  }

  private refusal(url: string, json: unknown): ClientError {
    const body = (json ?? {}) as { message?: string; id?: string; status_code?: number };
    const { message = "", id, status_code } = body;
    return new ClientError(this.url, { message, server_error_id: id, status_code, url });
  }

  private invalidResponse(url: string, text = ""): ClientError {
    if (text.includes("SSL certificate")) {
      const message =
        "You need to use a valid client certificate in order to connect to this Duskmere server";
      return new ClientError(this.url, { message, status_code: 401, url });
    }
    const message = "Received invalid response from the server.";
    const intl = { id: "mobile.request.invalid_response", defaultMessage: message };
    return new ClientError(this.url, { message, intl, url });
  }

  /** A server that sends "http" on to "https" is asked there at once from then on. */
  private adoptHttpsRedirect(asked: string, answered: string): void {
    if (!asked.startsWith("http:") || !answered.startsWith("https:")) return;
    const [from, to] = [new URL(asked), new URL(answered)];
    if (this.url === from.origin && from.host === to.host) this.url = to.origin;
  }

  /** Takes up the session that a reply has opened, if it has. */
  openSession(headers: Headers): void {
    if (!headers.token) return;
    this.session++;
    this.applySessionHeaders(headers);
  }

  private renewToken(headers: Headers): void {
    const former = this.token;
    if (!headers.token) return;
    this.applySessionHeaders(headers);
    if (this.token !== former) this.onTokenRenewed(former);
  }

  private applySessionHeaders(headers: Headers): void {
    this.token = headers.token ?? "";
    this.userId = headers["user-id"] ?? "";
    this.csrf = headers["x-csrf-token"] ?? "";
  }

  private readHeaders(headers: Headers): void {
    this.clusterId = headers["x-cluster-id"] || this.clusterId;
    const version = headers["x-version-id"];
    // A stored copy of an answer tells of the version that the service had then.
    if (version && !headers["cache-control"] && version !== this.serverVersion) {
      this.serverVersion = version;
      AppEventBus.emit("server_version_changed", version);
    }
  }
}

function parse(text = ""): { json: unknown } | undefined {
  try {
    return { json: parseJson(text) };
  } catch {
    return undefined;
  }
}
