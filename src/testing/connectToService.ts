import { loadMe } from "@/actions/session/signIn";
import { Client1 } from "@/client/client1";

import { makeStore } from "./makeStore";
import { startService } from "../../service/main";

declare global {
  /** Kept by `jest.setup.js`. */
  var nodeFetch: typeof fetch;
}

/** For tests: the client's actions against a local service in the same process. */
export async function connectToService() {
  globalThis.fetch = nodeFetch;

  const service = await startService({ dev: true, seed: "small" });
  Client1.setUrl(service.url);

  /** A switch of the service for tests. */
  const dev = async <T = unknown>(line: string, body?: object): Promise<T> => {
    const [method, path] = line.split(" ");
    const headers = { "X-Dev": "1", "Content-Type": "application/json" };
    const reply = await fetch(`${service.url}/dev${path}`, { method, headers, body: JSON.stringify(body) });
    return (await reply.json()) as T;
  };

  /** The requests for a path, as soon as there is one. A rule may still keep the answer back. */
  const untilAsked = async (path: string, times = 1) => {
    for (;;) {
      const requests = await dev<{ method: string; body: unknown }[]>(`GET /requests?path=${path}`);
      if (requests.length >= times) return requests;
    }
  };

  const signIn = async (phone: string, store = makeStore()) => {
    const session = await dev<{ token: string; csrf: string; user_id: string }>("POST /session", { phone });
    Client1.setToken(session.token);
    Client1.setCSRF(session.csrf);
    await store.dispatch(loadMe());
    return store;
  };
  return { url: service.url, dev, untilAsked, makeStore, signIn, close: service.close };
}
