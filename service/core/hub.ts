/**
 * The event hub: open sockets, the events they get, and the queues from which a client reads what it missed.
 *
 * To send an event, call `emit` after the data has changed:
 *
 *     emit("channel_pinned", { to: [userId], enterprise_id, channel_id }, { channel_id, pinned: true });
 *
 * If the values differ between receivers, pass a function of the receiver's id in place of the payload. `enterprise_id`
 * is added to the payload. The event goes to every open socket of the receivers and into their queues. The frames are
 * sent after the response to the request that caused them.
 */
import type { WebSocket } from "ws";
import { z } from "zod";

import { data, enterprisesOf, isStaff, tick } from "./data";
import { fail, route } from "./http";
import { ids } from "./shapes";
import type { Id, Ms } from "../../src/records/common";

export const serverVersion = "1.0.0.local";

interface Target {
  to: Iterable<Id>;
  enterprise_id?: Id;
  channel_id?: Id;
  user_id?: Id;
}

interface QueueItem {
  type: string;
  update_at: Ms;
  data: unknown;
  enterprise_id: Id;
  channel_id: Id;
  user_id: Id;
}

interface Options {
  /** The payload is sent as it is, without `enterprise_id`. */
  bare?: boolean;
  event_date?: Ms;
  live?: boolean;
  queue?: QueueName | false;
}

type QueueName = "queue" | "override";
type Payload = object | ((userId: Id) => object);

const queueLength = 20_000;
/** Queued for all enterprises of the user: clients read the queue of only one, but show the unread totals of all. */
const forAllEnterprises = ["posted", "post_read_sync"];

/** The key is the name of the queue, the user id and the enterprise id, joined. */
const queues = new Map<string, QueueItem[]>();
const sockets = new Map<WebSocket, { user_id: Id; token: string; seq: number }>();
export const frames: { at: Ms; user_id: Id; frame: unknown }[] = [];

/** Set by the test switches: delays by event name, and until when new sockets are refused. */
export const simulatedFaults = {
  eventDelays: new Map<string, number>(),
  refuse: { until: 0, status: 503 },
};

export function emit(event: string, target: Target, payload: Payload, options: Options = {}): void {
  const { enterprise_id = "", channel_id = "", user_id = "" } = target;
  const event_date = options.event_date ?? tick();
  for (const receiver of new Set(target.to)) {
    const receiverPayload = typeof payload === "function" ? payload(receiver) : payload;
    // The records may change later, but the event must not.
    const body = structuredClone(
      options.bare || !enterprise_id ? receiverPayload : { enterprise_id, ...receiverPayload },
    );
    if (options.queue !== false) {
      const item = { type: event, update_at: event_date, data: body, enterprise_id, channel_id, user_id };
      store(options.queue ?? "queue", receiver, item);
    }
    if (options.live !== false) {
      const broadcast = { omit_users: {}, enterprise_id, channel_id, user_id };
      send(socketsOf(receiver), event, { event_date, data: body, broadcast });
    }
  }
}

function store(name: QueueName, userId: Id, item: QueueItem) {
  const inOneQueue = isStaff(item.enterprise_id, userId) && !forAllEnterprises.includes(item.type);
  const enterprises = inOneQueue ? [item.enterprise_id] : enterprisesOf(userId).map((e) => e.id);
  for (const enterprise of enterprises) {
    const key = name + userId + enterprise;
    const queue = queues.get(key) ?? [];
    queues.set(key, queue);
    queue.push(item);
    if (queue.length > queueLength * 1.1) queue.splice(0, queue.length - queueLength);
  }
}

function socketsOf(userId?: Id): WebSocket[] {
  return [...sockets].filter(([, client]) => !userId || client.user_id === userId).map(([socket]) => socket);
}

/** Sends an event to these sockets in a later turn of the event loop. */
function send(to: WebSocket[], event: string, rest: object) {
  if (!to.length) return;
  const text = JSON.stringify({ event, ...rest });
  const deliver = () => {
    for (const socket of to) {
      const client = sockets.get(socket);
      if (client) socket.send(`${text.slice(0, -1)},"seq":${client.seq++}}`);
    }
  };
  const delay = simulatedFaults.eventDelays.get(event) ?? simulatedFaults.eventDelays.get("*");
  if (delay) setTimeout(deliver, delay);
  else setImmediate(deliver);
}

/** Closes the sockets of a session (given its token) or of a user (given the id), or all sockets. */
export function closeSockets(tokenOrUserId?: string, code = 1001): void {
  for (const [socket, client] of sockets) {
    if (tokenOrUserId && client.token !== tokenOrUserId && client.user_id !== tokenOrUserId) continue;
    sockets.delete(socket);
    socket.close(code);
  }
}

/** Ends the user's sessions, or those that `which` selects. Code 4401 tells a client that its session was refused. */
export function endSessions(userId: Id, which: (token: string) => boolean = () => true, code = 4401): void {
  for (const { token, user_id } of data.sessions.values()) {
    if (user_id !== userId || !which(token)) continue;
    data.sessions.delete(token);
    closeSockets(token, code);
  }
}

/** Closes the sockets and empties the queues. */
export function clearHub(): void {
  closeSockets();
  queues.clear();
  frames.length = 0;
  simulatedFaults.eventDelays.clear();
  simulatedFaults.refuse.until = 0;
}

/** A message from a client. Each action uses its own part of `data`. */
const clientFrame = z.object({
  action: z.string(),
  seq: z.number(),
  data: z
    .object({ token: z.string(), channel_id: z.string(), parent_id: z.string(), user_ids: ids })
    .partial()
    .nullish()
    .transform((data) => data ?? {}),
});

function readFrame(text: string): z.infer<typeof clientFrame> | undefined {
  try {
    return clientFrame.safeParse(JSON.parse(text)).data;
  } catch {
    return undefined;
  }
}

/** Serves one socket from its opening to its end. */
export function acceptSocket(socket: WebSocket): void {
  const authTimeout = setTimeout(() => socket.close(4401), 10_000);
  socket.on("error", () => socket.terminate());
  socket.on("close", () => {
    clearTimeout(authTimeout);
    sockets.delete(socket);
  });
  socket.on("message", (text) => {
    const frame = readFrame(String(text));
    if (!frame) return socket.close(1003);
    const reply = (extra: object = {}) =>
      socket.send(JSON.stringify({ status: "OK", seq_reply: frame.seq, ...extra }));

    if (frame.action === "authentication_challenge") {
      const session = data.sessions.get(frame.data.token ?? "");
      clearTimeout(authTimeout);
      if (!session) return socket.close(4401);
      reply();
      const client = { user_id: session.user_id, token: session.token, seq: 0 };
      sockets.set(socket, client);
      const broadcast = { omit_users: {}, enterprise_id: "", channel_id: "", user_id: session.user_id };
      const hello = {
        event: "hello",
        event_date: tick(),
        data: { server_version: serverVersion },
        broadcast,
      };
      socket.send(JSON.stringify({ ...hello, seq: client.seq++ }));
      return;
    }

    const client = sockets.get(socket);
    if (!client) return;
    frames.push({ at: Date.now(), user_id: client.user_id, frame });
    if (frame.action === "user_typing") {
      const channel = data.channels.get(frame.data.channel_id ?? "");
      if (!channel?.member_ids.includes(client.user_id)) return;
      const { id: channel_id, enterprise_id, member_ids } = channel;
      const to = member_ids.filter((id) => id !== client.user_id);
      const typing = { user_id: client.user_id, parent_id: frame.data.parent_id ?? "" };
      emit("typing", { to, enterprise_id, channel_id }, typing, { queue: false });
    } else if (frame.action === "get_statuses" || frame.action === "get_statuses_by_ids") {
      const online = new Set([...sockets.values()].map((c) => c.user_id));
      const requestedIds = frame.data.user_ids ?? [...online];
      reply({
        data: Object.fromEntries(requestedIds.map((id) => [id, online.has(id) ? "online" : "offline"])),
      });
    } else {
      reply();
    }
  });
}

// --- Catch-up ---

for (const name of ["queue", "override"] as const) {
  route(`GET /enterprises/:e/${name}/:from/:size/:order`, ({ userId, params }) => {
    if (!data.enterprises.has(params.e)) fail(404, "invalid_enterprise");
    if (!isStaff(params.e, userId)) fail(403, "invalid_authority");
    const size = Math.min(Number(params.size), 100_000);
    const direction = params.order === "SORT_BY_UPDATE_DESC" ? -1 : 1;
    // The sort is stable, so items with the same time keep their order.
    return (queues.get(name + userId + params.e) ?? [])
      .filter((item) => item.update_at >= Number(params.from))
      .sort((a, b) => direction * (a.update_at - b.update_at))
      .slice(0, size);
  });
}
