import { WebSocket } from "ws";

import type { ChannelPostSummary, Post } from "@/records/messaging";
import type { User } from "@/records/organisation";

import { fixedId } from "./core/data";
import type { Service } from "./main";
import { startService } from "./main";

const company = fixedId("shilikeji");
const chat = fixedId("shilikejichat");
const [wangwu, lisi] = ["13800000001", "13800000002"];

const fetch = nodeFetch;

let service: Service;
beforeAll(async () => {
  service = await startService({ dev: true, seed: "small" });
});
afterAll(() => service.close());

interface Answer<T> {
  status: number;
  headers: Headers;
  body: T;
}

async function request<T = unknown>(
  line: string,
  body?: unknown,
  headers: Record<string, string> = {},
): Promise<Answer<T>> {
  const [method, path = ""] = line.split(" ");
  const url = service.url + (path.startsWith("/dev/") ? path : `/api/v1${path}`);
  const json = body === undefined ? undefined : JSON.stringify(body);
  const type: Record<string, string> = json ? { "Content-Type": "application/json" } : {};
  const answer = await fetch(url, { method, body: json, headers: { ...type, ...headers } });
  return { status: answer.status, headers: answer.headers, body: (await answer.json()) as T };
}

const dev = <T = unknown>(line: string, body?: unknown) => request<T>(line, body, { "X-Dev": "1" });

/** Acts as the member with this phone number. */
async function signIn(phone: string) {
  const { token } = (await dev<{ token: string }>("POST /dev/session", { phone })).body;
  const ask = async <T = unknown>(line: string, body?: unknown) =>
    (await request<T>(line, body, { Authorization: `BEARER ${token}` })).body;
  return { token, ask };
}

interface Frame {
  event: string;
  event_date: number;
  data: { channel_post_summary: ChannelPostSummary; post_id?: number };
}

/** Opens an authenticated socket. `next` waits for the next event with the given name. */
async function connect(token: string) {
  const socket = new WebSocket(`${service.url.replace("http", "ws")}/api/v1/websocket`);
  const frames: Frame[] = [];
  let wake = () => {};
  socket.on("message", (text) => {
    const frame = JSON.parse(String(text));
    if (frame.event) frames.push(frame);
    wake();
  });
  await new Promise((resolve) => socket.on("open", resolve));
  socket.send(JSON.stringify({ action: "authentication_challenge", seq: 1, data: { token } }));
  const next = async (event: string): Promise<Frame> => {
    for (;;) {
      const found = frames.findIndex((frame) => frame.event === event);
      if (found >= 0) return frames.splice(found, 1)[0]!;
      await new Promise<void>((resolve) => (wake = resolve));
    }
  };
  return { socket, next, hello: await next("hello") };
}

test("a password sign-in opens a session that ends with the sign-out", async () => {
  const wrong = await request<{ id: string }>("POST /users/login", { phone: wangwu, password: "nonsense1" });
  expect([wrong.status, wrong.body.id]).toEqual([401, "invalid_password"]);

  const login = await request<User>("POST /users/login", { phone: wangwu, password: "demo1234" });
  const headers = {
    Authorization: `BEARER ${login.headers.get("token")}`,
    "X-CSRF-Token": login.headers.get("x-csrf-token")!,
  };
  expect(login.headers.get("user-id")).toBe(login.body.id);
  const me = await request("GET /users", undefined, headers);
  expect(me.body).toEqual(login.body);
  expect(me.headers.has("token")).toBe(false);
  const forged = await request("PUT /users/device/activity", {}, { ...headers, "X-CSRF-Token": "undefined" });
  expect(forged.status).toBe(403);

  await request("POST /users/logout", undefined, headers);
  expect((await request("GET /enterprises", undefined, headers)).status).toBe(401);
  expect((await request("GET /config/client", undefined, headers)).status).toBe(401);
  expect((await request("GET /config/client")).status).toBe(200);
});

test("a sign-up code registers a new phone number, but only once", async () => {
  const phone = "13911112222";
  await request(`POST /users/sms/${phone}/sign_up`);
  const { code } = (await dev<{ code: string }>(`GET /dev/sms/${phone}`)).body;
  const signUp = (verify_code: string) =>
    request<{ id?: string; signed?: boolean }>("POST /users", { phone, password: "secret123", verify_code });
  expect((await signUp("x")).body.id).toBe("invalid_verify_code");
  const done = await signUp(code);
  expect(done.body).toEqual({ signed: false });
  expect(done.headers.get("token")).toBeTruthy();
  expect((await signUp(code)).body.id).toBe("invalid_verify_code");
});

test("a post sent twice is created once and reaches members in summaries with growing versions", async () => {
  const [author, reader] = [await signIn(wangwu), await signIn(lisi)];
  const [own, other] = [await connect(author.token), await connect(reader.token)];
  const send = (pending: number) =>
    author.ask<Post[]>(`POST /channels/${chat}/posts`, { pending_ids: [pending], message: "你好" });

  const [post] = await send(-1);
  const seenByAuthor = (await own.next("posted")).data.channel_post_summary;
  const seenByOther = (await other.next("posted")).data.channel_post_summary;
  expect(seenByAuthor.last_post).toMatchObject({ id: post!.id, pending_id: -1, read: true });
  expect(seenByOther.last_post).toMatchObject({ id: post!.id, read: false });
  expect((await send(-1))[0]!.id).toBe(post!.id);

  const read = await reader.ask<{ channel_post_summary: ChannelPostSummary }>(
    `POST /channels/${chat}/posts/read`,
    [post!.id],
  );
  expect(read.channel_post_summary.unread_count).toBe(seenByOther.unread_count - 1);
  expect(read.channel_post_summary.version).toBeGreaterThan(seenByOther.version);
  expect((await own.next("post_read")).data.post_id).toBe(post!.id);
  own.socket.close();
  other.socket.close();
});

test.each([499, 500, 501])("the event queue returns %i missed events in full pages", async (count) => {
  await dev("POST /dev/reset", { seed: "small" });
  const { ask } = await signIn(wangwu);
  const items = Array.from({ length: count }, (_, step) => ({ enterprise_id: company, step }));
  const broadcast = { enterprise_id: company };
  await dev("POST /dev/emit", {
    event: "step_created",
    data: items.slice(0, -1),
    event_date: 1000,
    broadcast,
  });
  await dev("POST /dev/emit", { event: "step_created", data: items.slice(-1), event_date: 2000, broadcast });

  type Item = { update_at: number; data: { step: number } };
  const page = (from: number, size: number) =>
    ask<Item[]>(`GET /enterprises/${company}/queue/${from}/${size}/SORT_BY_UPDATE_ASC`);
  const first = await page(0, 500);
  expect(first.map((item) => item.data.step)).toEqual(items.slice(0, 500).map((item) => item.step));
  expect((await page(first.at(-1)!.update_at, 100_000)).at(-1)).toMatchObject({ data: { step: count - 1 } });
  expect((await page(2001, 500)).length).toBe(0);
});

test("a dev rule can answer or hold a request, and dev routes need their header", async () => {
  await dev("POST /dev/rules", { path: "/system/*", status: 503, body: { id: "busy" } });
  expect((await request("GET /system/ping")).body).toEqual({ id: "busy" });
  expect((await request("GET /system/ping")).status).toBe(200);

  const { ask } = await signIn(wangwu);
  await dev("POST /dev/rules", { path: "/users/last_enterprise/**", hold: "late" });
  let answered = false;
  const heldRequest = ask(`PUT /users/last_enterprise/${company}`).then(() => (answered = true));
  while (!(await dev<unknown[]>("GET /dev/requests?path=/users/last_enterprise/*")).body.length);
  expect(answered).toBe(false);
  await dev("POST /dev/rules/late/release");
  await heldRequest;

  expect((await request("GET /dev/requests")).status).toBe(404);
});

test.each<[string, unknown]>([
  ["POST /users/login", null],
  ["POST /users/login", { phone: 13800000001, password: [] }],
  [`POST /channels/${chat}/posts`, { message: 5 }],
  [`POST /channels/${chat}/posts/read`, { 0: 1 }],
  [`POST /enterprises/${company}/search/staffs`, {}],
  [`POST /enterprises/${company}/tasks/list`, { conditions: { type: "And" }, start: 0, count: 1 }],
  ["POST /notices", { channel_id: chat, name: "x", receivers: [], repeat_rule: null, next_at: 1 }],
  ["POST /tasks/create", { task: { name: "x", children: [null] } }],
])("%s refuses the malformed body %j", async (line, body) => {
  const { token } = await signIn(wangwu);
  const answer = await request(line, body, { Authorization: `BEARER ${token}` });
  expect([answer.status, answer.body]).toEqual([400, expect.objectContaining({ id: "invalid_params" })]);
});

test.each([null, 5, { action: "get_statuses_by_ids", seq: 2, data: { user_ids: 5 } }])(
  "the malformed frame %j closes only its own socket",
  async (frame) => {
    const { token } = await signIn(wangwu);
    const [{ socket }, other] = [await connect(token), await connect(token)];
    const closed = new Promise((resolve) => socket.on("close", resolve));
    socket.send(JSON.stringify(frame));
    expect(await closed).toBe(1003);
    expect(other.socket.readyState).toBe(WebSocket.OPEN);
    other.socket.close();
  },
);

test("a socket can ask who is online without sending data", async () => {
  const { token } = await signIn(wangwu);
  const { socket } = await connect(token);
  const reply = new Promise((resolve) => socket.once("message", (text) => resolve(JSON.parse(String(text)))));
  socket.send(JSON.stringify({ action: "get_statuses", seq: 2, data: null }));
  expect(await reply).toMatchObject({ seq_reply: 2, data: { [fixedId("wangwu")]: "online" } });
  socket.close();
});

test("a socket closes with 4401 when its session ends", async () => {
  const { token } = await signIn(wangwu);
  const { socket } = await connect(token);
  const closed = new Promise((resolve) => socket.on("close", resolve));
  await dev("DELETE /dev/session", { token });
  expect(await closed).toBe(4401);
});
