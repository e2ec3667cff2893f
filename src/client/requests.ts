import type { RequestOptions } from "./restClient";
import { RestClient } from "./restClient";

export const rest = new RestClient();

export function fetchRoute<T>(method: string, path: string, body?: unknown): Promise<T> {
  const options: RequestOptions = { method };
  if (body !== undefined) options.body = JSON.stringify(body);
  return rest.doFetch<T>(rest.getBaseRoute() + path, options);
}

export const get = <T>(path: string) => fetchRoute<T>("get", path);
export const post = <T>(path: string, body?: unknown) => fetchRoute<T>("post", path, body);
export const put = <T>(path: string, body?: unknown) => fetchRoute<T>("put", path, body);
export const del = <T>(path: string, body?: unknown) => fetchRoute<T>("delete", path, body);

/** Returns the list of a response, where null is an empty list. Anything else that is not a list is an error. */
function readList<T>(reply: T[] | null): T[] {
  if (reply && !Array.isArray(reply)) throw new TypeError("The service has not answered with a list.");
  return reply || [];
}

export const getList = async <T>(path: string) => readList(await get<T[] | null>(path));
export const postForList = async <T>(path: string, body: unknown) =>
  readList(await post<T[] | null>(path, body));

/** The response of the service when there is nothing else to return. */
export interface StatusReply {
  status: string;
}
