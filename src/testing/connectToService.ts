import { loadMe } from "@/actions/session/signIn";
import { Client1 } from "@/client/client1";

import { makeStore } from "./makeStore";
import { startService } from "../../service/main";

declare global {
  /** Node's own `fetch`, saved by `jest.setup.js`. */
  var nodeFetch: typeof fetch;
}

/** Starts a local service in the process of the test and connects the client to it. */
export async function connectToService() {
  globalThis.fetch = nodeFetch;

  const service = await startService({ dev: true, seed: "small" });
  Client1.setUrl(service.url);

  /** Calls a `/dev` route, with which tests control the service. */
  const dev = async <T = unknown>(line: string, body?: object): Promise<T> => {
    const [method, path] = line.split(" ");
    const headers = { "X-Dev": "1", "Content-Type": "application/json" };
    const reply = await fetch(`${service.url}/dev${path}`, { method, headers, body: JSON.stringify(body) });
    return (await reply.json()) as T;
  };

  /** Waits until the service has received `times` requests for a path. It may not have answered them yet. */
  const waitForRequests = async (path: string, times = 1) => {
    for (;;) {
      const requests = await dev<{ method: string; body: unknown }[]>(`GET /requests?path=${path}`);
      if (requests.length >= times) return requests;
    }
  };

  /**
   * Runs an action whose first request to a path times out soon, because the test has told the service to hold back the
   * response. The requests after it have the usual time, also on a busy machine.
   */
  const timeOutFirstRequest = async <T>(path: string, run: () => Promise<T>) => {
    await dev("DELETE /requests");
    Client1.setRequestTimeout(300);
    const result = run();
    await waitForRequests(path);
    Client1.setRequestTimeout(30_000);
    return result;
  };

  const signIn = async (phone: string, store = makeStore()) => {
    const session = await dev<{ token: string; csrf: string; user_id: string }>("POST /session", { phone });
    Client1.setToken(session.token);
    Client1.setCSRF(session.csrf);
    await store.dispatch(loadMe());
    return store;
  };
  return {
    url: service.url,
    dev,
    waitForRequests,
    timeOutFirstRequest,
    makeStore,
    signIn,
    close: service.close,
  };
}
