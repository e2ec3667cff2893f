export interface HttpRequest {
  method: string;
  headers: Record<string, string>;
  body?: string | FormData;
  /** Whether the cookies of the address are sent and kept. */
  credentials: "include" | "omit";
  /** For the whole exchange, in ms. */
  timeout: number;
}

export interface HttpResponse {
  /** The service took the request (2xx). */
  ok: boolean;
  /** By name in lower case. */
  headers: Record<string, string | undefined>;
  text: string;
  /** The address asked for and, after a redirect, the one that answered. */
  urls: string[];
}

/** Fails without a network, when the time is up, and when the connection breaks before the end of the text. */
export async function sendRequest(url: string, { timeout, ...init }: HttpRequest): Promise<HttpResponse> {
  const response = await fetch(url, { ...init, signal: AbortSignal.timeout(timeout) });
  return {
    ok: response.ok,
    headers: Object.fromEntries(response.headers.entries()),
    text: await response.text(),
    urls: response.redirected ? [url, response.url] : [url],
  };
}
