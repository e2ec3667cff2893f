import { AppEventBus } from "@/common/appEventBus";
import { parseJson } from "@/common/parse";
import { isSessionRefused } from "@/common/result";
import { isUrlUnder } from "@/common/urls";
import { AppConfig } from "@/constants/appConfig";
import type { HttpResponse } from "@/platform/http";
import { sendRequest } from "@/platform/http";
import type { Upload } from "@/platform/upload";
import { uploadFile } from "@/platform/upload";

import { ClientError } from "./clientError";
import { getCSRFCookie } from "./cookies";

/** The number of records in a page before or after the given record. */
export const DEFAULT_LIMIT_BEFORE = 30;
export const DEFAULT_LIMIT_AFTER = 30;

export interface RequestOptions {
  method?: string;
  body?: string | FormData;
  headers?: Record<string, string>;
  /** Whether the response opens a new session, which the caller handles, instead of renewing the token. */
  opensSession?: boolean;
}

interface FetchResult<T> {
  response: HttpResponse;
  data: T;
}

type Headers = HttpResponse["headers"];

/** The client for the service's REST API, which also holds the session. */
export class RestClient {
  /** What the service last reported about itself. */
  serverVersion = "";
  clusterId = "";
  csrf: string | null = "";
  /** Called when the service has renewed the token of the current session. */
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
  setUrl = (url: string) => void (this.url = url.replace(/\/+$/, ""));
  getToken = () => this.token;
  setToken(token: string): void {
    if (token !== this.token) this.session++;
    this.token = token;
  }
  /**
   * A number that changes with every sign-in and sign-out, but not with a renewed token. Compared before and after a
   * request, it tells whether the response still belongs to the current session.
   */
  getSession = () => this.session;
  getCSRF = () => this.csrf;
  setCSRF = (csrf: string | null) => void (this.csrf = csrf);
  getUserId = () => this.userId;
  setUserId = (userId: string) => void (this.userId = userId);

  /** Removes the session, so that further requests carry no token. */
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
  /** Whether a request waits for a network connection, at most until its timeout. */
  setWaitsForConnection = (waits: boolean) => void (this.waitsForConnection = waits);

  getUrlVersion = () => "/api/v1";
  getBaseRoute = () => this.url + this.getUrlVersion();
  // File transfers use these URLs directly.
  getFilesRoute = () => `${this.getBaseRoute()}/files`;
  getFileRoute = (fileId: number) => `${this.getFilesRoute()}/${fileId}`;
  getUploadFormalImageRoute = () => `${this.getBaseRoute()}/images/formal`;
  getFeedbacksRoute = () => `${this.getBaseRoute()}/feedbacks`;

  /** Returns the headers that prove the session to the service, or none when `url` does not belong to the service. */
  getAuthHeaders(url: string, method = "get"): Record<string, string> {
    if (!isUrlUnder(url, this.url)) return {};
    return {
      ...(this.token && { Authorization: `BEARER ${this.token}` }),
      ...(this.csrf && method.toLowerCase() !== "get" && { "X-CSRF-Token": this.csrf }),
    };
  }

  /** Sends a request and returns the parsed response. Throws a `ClientError` on failure. */
  async doFetch<T>(url: string, options: RequestOptions = {}): Promise<T> {
    return (await this.doFetchWithResponse<T>(url, options)).data;
  }

  async doFetchWithResponse<T>(url: string, options: RequestOptions): Promise<FetchResult<T>> {
    // A session that is opened while the cookie is read has a newer value, which must stay.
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
    if (!response || !parsed) throw this.toInvalidResponseError(url, response?.text);

    this.readHeaders(response.headers);
    if (!opensSession && session === this.session) this.renewToken(response.headers);
    if (response.ok) return { response, data: parsed.json as T };
    throw this.toClientError(url, parsed.json);
  }

  /** Uploads a file of this device in a form. Throws a `ClientError` on failure. */
  async upload<T>(upload: Omit<Upload, "headers">): Promise<T> {
    const { url } = upload;
    const headers = { "X-Requested-With": "XMLHttpRequest", ...this.getAuthHeaders(url, "post") };
    const reply = await uploadFile({ ...upload, headers }).catch(() => undefined);
    const parsed = parse(reply?.body);
    if (!reply || !parsed) throw this.toInvalidResponseError(url, reply?.body);
    // An upload can be refused with any status: an error has an `id`, an uploaded record is in its own field.
    const { id } = (parsed.json ?? {}) as { id?: string };
    if (reply.status < 300 && !id) return parsed.json as T;
    throw this.toClientError(url, parsed.json);
  }

  /** Reports an error of the app to the service. */
  async logClientError(message: string, level = "ERROR"): Promise<unknown> {
    const url = `${this.getBaseRoute()}/logs`;
    if (!this.enableLogging) throw new ClientError(this.url, { message: "Logging disabled.", url });
    return this.doFetch(url, { method: "post", body: JSON.stringify({ message, level }) });
  }

  private toClientError(url: string, json: unknown): ClientError {
    const body = (json ?? {}) as { message?: string; id?: string; status_code?: number };
    const { message = "", id, status_code } = body;
    const error = new ClientError(this.url, { message, server_error_id: id, status_code, url });
    if (this.token && isSessionRefused(error)) AppEventBus.emit("session_refused");
    return error;
  }

  private toInvalidResponseError(url: string, text = ""): ClientError {
    if (text.includes("SSL certificate")) {
      const message =
        "You need to use a valid client certificate in order to connect to this Duskmere server";
      return new ClientError(this.url, { message, status_code: 401, url });
    }
    const message = "Received invalid response from the server.";
    const intl = { id: "mobile.request.invalid_response", defaultMessage: message };
    return new ClientError(this.url, { message, intl, url });
  }

  /** Uses "https" for all further requests after the server has redirected an "http" request there. */
  private adoptHttpsRedirect(requestUrl: string, responseUrl: string): void {
    if (!requestUrl.startsWith("http:") || !responseUrl.startsWith("https:")) return;
    const [from, to] = [new URL(requestUrl), new URL(responseUrl)];
    if (this.url === from.origin && from.host === to.host) this.url = to.origin;
  }

  /** Starts to use the session that a response has opened, if there is one. */
  openSession(headers: Headers): void {
    if (!headers.token) return;
    this.session++;
    this.applySessionHeaders(headers);
  }

  private renewToken(headers: Headers): void {
    const previousToken = this.token;
    if (!headers.token) return;
    this.applySessionHeaders(headers);
    if (this.token !== previousToken) this.onTokenRenewed(previousToken);
  }

  private applySessionHeaders(headers: Headers): void {
    this.token = headers.token ?? "";
    this.userId = headers["user-id"] ?? "";
    this.csrf = headers["x-csrf-token"] ?? "";
  }

  private readHeaders(headers: Headers): void {
    this.clusterId = headers["x-cluster-id"] || this.clusterId;
    const version = headers["x-version-id"];
    // A response with `cache-control` can come from the cache, with the version that the service had then.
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
