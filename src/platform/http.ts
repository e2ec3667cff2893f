import { waitUntilConnected } from "./network";

export interface HttpRequest {
  method: string;
  headers: Record<string, string>;
  body?: string | FormData;
  /** Whether the cookies of the address are sent and kept. */
  credentials: "include" | "omit";
  /** For the whole exchange, in ms. */
  timeout: number;
  /** Whether the request waits for a network connection instead of failing at once. */
  waitsForConnection?: boolean;
}

export interface HttpResponse {
  /** Whether the service accepted the request (2xx). */
  ok: boolean;
  /** By name in lower case. */
  headers: Record<string, string | undefined>;
  text: string;
  /** The address that responded. After a redirect, it differs from the requested one. */
  url: string;
}

/** Fails without a network, when the time is up, and when the connection breaks before the end of the text. */
export async function sendRequest(
  url: string,
  { timeout, waitsForConnection, ...init }: HttpRequest,
): Promise<HttpResponse> {
  const signal = AbortSignal.timeout(timeout);
  if (waitsForConnection) await Promise.race([waitUntilConnected(), rejectOnAbort(signal)]);
  const response = await fetch(url, { ...init, signal });
  return {
    ok: response.ok,
    headers: Object.fromEntries(response.headers.entries()),
    text: await response.text(),
    url: response.url,
  };
}

const rejectOnAbort = (signal: AbortSignal) =>
  new Promise<never>((_, reject) =>
    signal.addEventListener("abort", () => reject(new Error("There was no connection in time"))),
  );
