import { WebSocket } from "ws";

import { Client1 } from "@/client/client1";
import { init } from "@/realtime/socket";
import { getLastEventAt } from "@/store/general/selectors";
import type { AppStore } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { connectToService } from "./connectToService";
import { fixedId, tick } from "../../service/core/data";
import { emit } from "../../service/core/hub";

export const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

export async function until(test: () => unknown) {
  while (!(await test())) await wait(5);
}

/**
 * Starts a local service whose events the client receives, both live and after a lost connection. The test file must
 * shorten the client's delays:
 *
 *     jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));
 */
export async function connectToEvents() {
  globalThis.WebSocket = WebSocket as never;
  const service = await connectToService();

  const dropConnection = (refuse_ms = 0) => service.dev("POST /sockets/drop", { refuse_ms });

  /** Waits until the store has received all events up to now, live or by catching up. */
  async function waitForEvents(store: AppStore) {
    const event_date = tick();
    const target = { to: [getCurrentUserId(store.getState())], enterprise_id: fixedId("shilikeji") };
    emit("nothing_of_note", target, {}, { event_date });
    await until(() => getLastEventAt(store.getState()).queueAt >= event_date);
  }

  return {
    ...service,

    /** Connects the store to the service's events. */
    async follow(store: AppStore) {
      store.dispatch(init());
      await waitForEvents(store);
    },

    /** Runs `causeEvents` while the connection is lost, then allows the client to reconnect. */
    async whileOffline(causeEvents: () => unknown) {
      await dropConnection(60_000);
      await causeEvents();
      await dropConnection();
    },

    waitForEvents,

    /** Waits until the store has received all events and the responses to the requests that they caused. */
    async waitForResponses(store: AppStore) {
      await waitForEvents(store);
      // The response to one request can cause another request.
      let lastCount = -1;
      await until(async () => {
        await wait(50);
        const requests = await service.dev<{ method: string; status?: number }[]>("GET /requests");
        const isQuiet = requests.length === lastCount;
        lastCount = requests.length;
        return isQuiet && requests.every(({ method, status }) => method !== "GET" || status);
      });
      await wait(20);
    },

    /** Signs in a user on another device and returns a function that sends requests from there. */
    async signInOnOtherDevice(phone: string) {
      const { token } = await service.dev<{ token: string }>("POST /session", { phone });
      return async <T = unknown>(line: string, body?: unknown) => {
        const [method, path] = line.split(" ");
        const headers = { Authorization: `BEARER ${token}`, "Content-Type": "application/json" };
        const json = body === undefined ? undefined : JSON.stringify(body);
        const reply = await fetch(Client1.getBaseRoute() + path, { method, headers, body: json });
        return (await reply.json()) as T;
      };
    },
  };
}
