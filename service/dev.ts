/**
 * Switches for tests and for trying out rare cases: the only way to create data and trouble that ordinary routes can't.
 * They accept only requests from this machine, with a header that no foreign web page can send.
 */
import type { FastifyInstance, FastifyRequest } from "fastify";
import { setTimeout as wait } from "node:timers/promises";

import { accountByPhone, data, memberKey, staffsOf, tick } from "./core/data";
import { apiPath, createSession, errorBody, fail, sessionOf } from "./core/http";
import { clearHub, closeSockets, emit, endSessions, frames, simulatedFaults } from "./core/hub";
import { addPost, postView } from "./core/posts";
import type { Seed } from "./demo/demo";
import { seedDemo } from "./demo/demo";
import type { Id, Ms } from "../src/records/common";
import { rolesOf, setRoles, tokensOf } from "./routes/organisation/enterprises";
import { fire } from "./routes/work/notices";

interface Rule {
  method?: string;
  path: string;
  times?: number;
  delay_ms?: number;
  status?: number;
  body?: unknown;
  hold?: string;
  drop?: boolean;
}

interface LoggedRequest {
  at: Ms;
  method: string;
  path: string;
  query: unknown;
  headers: Record<string, unknown>;
  body: unknown;
  user_id: Id;
  status?: number;
}

let rules: (Rule & { remaining: number; pathPattern: RegExp })[] = [];
let log: LoggedRequest[] = [];
/** Functions that release the held responses, by the name of their rule. */
const heldResponses = new Map<string, (() => void)[]>();

const logEntries = new WeakMap<FastifyRequest, LoggedRequest>();
const releases = new WeakMap<FastifyRequest, Promise<void>>();

/** The path of a request, without the prefix of the API. */
const pathOf = (request: FastifyRequest) => request.url.split("?")[0]!.replace(apiPath, "");

function pattern(path: string): RegExp {
  const escaped = path.replace(/[.+?^${}()|[\]\\]/g, "\\$&");
  return new RegExp(`^${escaped.replace(/\*\*|\*/g, (stars) => (stars === "*" ? "[^/]+" : ".*"))}$`);
}

/** Lists what has been added, and what has been removed. */
const differences = (before: string[], after: string[]) =>
  [
    [after.filter((one) => !before.includes(one)), true],
    [before.filter((one) => !after.includes(one)), false],
  ] as const;

function releaseAll() {
  for (const waiting of heldResponses.values()) for (const release of waiting) release();
  heldResponses.clear();
}

function clearRules() {
  rules = [];
  releaseAll();
  simulatedFaults.eventDelays.clear();
}

const secrets = /password|^code$|verify_code|auth_code|token/i;

/** Returns a copy without secrets, for the log. */
function redacted(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(redacted);
  if (!value || typeof value !== "object") return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, v]) => [
      key,
      secrets.test(key) && typeof v === "string" ? "***" : redacted(v),
    ]),
  );
}

function logRequests(app: FastifyInstance): void {
  app.addHook("onRequest", async (request) => {
    if (!request.url.startsWith(`${apiPath}/`) || request.headers.upgrade) return;
    const { cookie: _, ...headers } = request.headers;
    const user_id = sessionOf(request)?.user_id ?? "";
    if (headers.authorization) headers.authorization = user_id;
    const { method, query } = request;
    const path = pathOf(request);
    const entry: LoggedRequest = { at: Date.now(), method, path, query, headers, body: undefined, user_id };
    logEntries.set(request, entry);
    log.push(entry);
    if (log.length > 10_000) log = log.slice(-5_000);
  });
  app.addHook("preHandler", async (request) => {
    const entry = logEntries.get(request);
    if (entry) entry.body = redacted(request.body);
  });
  app.addHook("onResponse", async (request, reply) => {
    const entry = logEntries.get(request);
    if (entry) entry.status = reply.statusCode;
  });
}

function applyRules(app: FastifyInstance): void {
  app.addHook("onRequest", async (request, reply) => {
    const path = pathOf(request);
    if (path.startsWith("/dev/") || request.headers.upgrade || request.method === "OPTIONS") return;
    const rule = rules.find(
      (r) => r.remaining > 0 && (!r.method || r.method === request.method) && r.pathPattern.test(path),
    );
    if (!rule) return;
    rule.remaining -= 1;
    if (rule.delay_ms) await wait(rule.delay_ms);
    if (rule.drop) {
      reply.hijack();
      request.raw.socket.destroy();
    } else if (rule.status || rule.body !== undefined) {
      const status = rule.status ?? 200;
      const { body = errorBody(status, "dev_rule", "A test rule answered.") } = rule;
      return reply.status(status).type("application/json").send(JSON.stringify(body));
    } else if (rule.hold) {
      const name = rule.hold;
      // Registered before the handler runs, because the release may come before the response is ready.
      const released = new Promise<void>((resolve) =>
        heldResponses.set(name, [...(heldResponses.get(name) ?? []), resolve]),
      );
      releases.set(request, released);
    }
  });
  app.addHook("onSend", async (request) => releases.get(request));
}

/** Lets a colleague reply to "echo …", so that live messages can be seen without a second client. */
function registerAutoReply(app: FastifyInstance): void {
  app.addHook("onResponse", async (request) => {
    const { message } = (request.body ?? {}) as { message?: unknown };
    const channel = data.channels.get(/^\/channels\/(\w+)\/posts$/.exec(pathOf(request))?.[1] ?? "");
    if (channel?.type !== "Default" || typeof message !== "string" || !message.startsWith("echo ")) return;
    const colleague = accountByPhone("13800000004")?.user.id;
    if (!colleague || !channel.member_ids.includes(colleague)) return;
    await wait(1000);
    addPost(channel, { user_id: colleague, type: "custom_generic", message: message.slice(5) });
  });
}

const local = /^(127\.|::1$|::ffff:127\.)/;

export function registerDevSwitches(app: FastifyInstance): void {
  logRequests(app);
  applyRules(app);
  registerAutoReply(app);

  const on = <T>(line: string, handler: (body: T, request: FastifyRequest) => unknown) => {
    const [method = "", path] = line.split(" ");
    app.route({
      method,
      url: `/dev${path}`,
      onRequest: async (request) => {
        const isLocalName = request.hostname === "localhost" || request.hostname === "127.0.0.1";
        const allowed = isLocalName && local.test(request.ip) && request.headers["x-dev"] === "1";
        if (!allowed) fail(404, "not_found", "There is nothing here.");
      },
      handler: async (request) => (await handler((request.body ?? {}) as T, request)) ?? { status: "OK" },
    });
  };
  const param = (request: FastifyRequest, name: string) =>
    (request.params as Record<string, string>)[name] ?? "";

  on<{ seed?: Seed }>("POST /reset", ({ seed }) => {
    clearRules();
    log = [];
    clearHub();
    seedDemo(seed ?? "demo");
  });

  on<{ phone: string }>("POST /session", ({ phone }) => {
    const { user } = accountByPhone(phone) ?? fail(404, "not_found");
    return createSession(user.id);
  });

  on<{ token: string }>("DELETE /session", ({ token }) => {
    const session = data.sessions.get(token) ?? fail(404, "not_found");
    endSessions(session.user_id, (one) => one === token);
  });

  on("GET /sms/:phone", (_, request) => {
    const { code, purpose, at } = data.codes.get(param(request, "phone"))?.at(-1) ?? fail(404, "not_found");
    return { code, purpose, at };
  });

  on<Rule & { event?: string }>("POST /rules", ({ event, ...rule }) => {
    if (event) simulatedFaults.eventDelays.set(event, rule.delay_ms ?? 0);
    else rules.push({ ...rule, remaining: rule.times ?? 1, pathPattern: pattern(rule.path) });
  });
  on("POST /rules/:name/release", (_, request) => {
    const name = param(request, "name");
    const waiting = heldResponses.get(name) ?? [];
    heldResponses.delete(name);
    for (const release of waiting) release();
    return { released: waiting.length };
  });
  on("DELETE /rules", clearRules);

  on("GET /requests", (_, request) => {
    const { path } = request.query as { path?: string };
    return path ? log.filter((entry) => pattern(path).test(entry.path)) : log;
  });
  on("DELETE /requests", () => {
    log = [];
  });
  on("GET /frames", () => frames);

  on<{ user_id?: Id; refuse_ms?: number; refuse_status?: number }>("POST /sockets/drop", (body) => {
    const { user_id, refuse_ms = 0, refuse_status = 503 } = body;
    simulatedFaults.refuse = { until: Date.now() + refuse_ms, status: refuse_status };
    closeSockets(user_id);
  });

  interface Emission {
    user_ids?: Id[];
    event: string;
    data: object | object[];
    broadcast?: { enterprise_id?: Id; channel_id?: Id; user_id?: Id };
    event_date?: Ms;
    live?: boolean;
    queue?: "queue" | "override" | false;
  }
  on<Emission>(
    "POST /emit",
    ({ user_ids, event, data: payloads, broadcast, event_date = tick(), live, queue }) => {
      const target = { ...broadcast, to: user_ids ?? [...data.accounts.keys()] };
      for (const payload of Array.isArray(payloads) ? payloads : [payloads]) {
        emit(event, target, payload, { bare: true, event_date, live, queue });
      }
    },
  );

  on("POST /notices/:id/due", (_, request) => {
    fire(data.notices.get(Number(param(request, "id"))) ?? fail(404, "not_found"));
  });

  on<Record<string, string | null>>("PUT /config", (config) => {
    Object.assign(data.config, config);
    emit("config_changed", { to: data.accounts.keys() }, { config }, { queue: false });
  });

  on<{ enterprise_id: Id; user_id: Id; roles?: string[]; tokens?: string[] }>("PUT /roles", (body) => {
    const { enterprise_id, user_id, roles, tokens } = body;
    const ofUser = [enterprise_id, user_id] as const;
    const before = { roles: rolesOf(...ofUser), tokens: tokensOf(...ofUser) };
    if (roles) setRoles(...ofUser, roles);
    if (tokens) data.authorizations.set(memberKey(...ofUser), tokens);

    const staff = { to: staffsOf(enterprise_id).map((s) => s.user_id), enterprise_id };
    for (const [names, isNew] of differences(before.roles, rolesOf(...ofUser)))
      for (const role_name of names)
        emit("staffs_role_updated", staff, { user_ids: [user_id], role_name, deleted: !isNew });
    for (const [changed, incremental] of differences(before.tokens, tokensOf(...ofUser))) {
      const features = changed.map((token) => ({ application: "Task", token }));
      if (changed.length)
        emit("authorization_updated", { to: [user_id], enterprise_id }, { features, incremental });
    }
  });

  interface DevPost {
    channel_id: Id;
    user_id: Id;
    type: string;
    message?: string;
    props?: Record<string, unknown>;
    create_at?: Ms;
  }
  on<DevPost>("POST /posts", ({ channel_id, ...post }) => {
    const channel = data.channels.get(channel_id) ?? fail(404, "not_found");
    return postView(addPost(channel, post), post.user_id);
  });
}
