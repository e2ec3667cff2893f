/**
 * The basics of all requests: routes, sessions and errors.
 *
 * To add a route, call `route` at the top level of the module of its subject:
 *
 *     route("PUT /channels/:c/pinned", ({ userId, params }) => { … });
 *
 * The handler's result is sent as JSON; `undefined` becomes `{"status":"OK"}`. `fail` refuses the request. Ids from
 * the path are already decoded. `body(shape)` returns only the properties that the shape names, and refuses a body that
 * does not match it: call it before you change any data. Fixed path segments win over placeholders, whatever the order
 * of the routes. For pages and pictures outside the API, call `page`.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import { prettifyError, type ZodType } from "zod";

import type { Session } from "./data";
import { data, secret } from "./data";
import type { Id } from "../../src/records/common";

export const apiPath = "/api/v1";

type Params<Path extends string> = Path extends `${infer Head}/${infer Tail}`
  ? Params<Head> & Params<Tail>
  : Path extends `:${infer Name}`
    ? Record<Name, string>
    : Path extends "*"
      ? Record<"*", string>
      : unknown;

export interface Call<P> {
  /** The caller; "" on open routes. */
  userId: Id;
  params: P;
  query: Record<string, string | undefined>;
  body: <T>(shape: ZodType<T>) => T;
  request: FastifyRequest;
  reply: FastifyReply;
}

interface Route {
  method: string;
  url: string;
  open: boolean;
  handler: (call: Call<never>) => unknown;
}

const routes: Route[] = [];

/** Adds a route to the API. An `open` route needs no session and ignores a stale one. */
export function route<Line extends string>(
  line: Line,
  handler: (call: Call<Params<Line>>) => unknown,
  { open = false } = {},
): void {
  const [method = "", path = ""] = line.split(" ");
  routes.push({ method, url: apiPath + path, open, handler });
}

/** Adds a GET route outside the API. */
export function page<Path extends string>(
  url: Path,
  handler: (call: Call<Params<Path>>) => unknown,
  { open = false } = {},
): void {
  routes.push({ method: "GET", url, open, handler });
}

export class HttpError extends Error {
  constructor(
    readonly status: number,
    readonly id: string,
    message: string,
  ) {
    super(message);
  }
}

export function fail(status: number, id: string, message = id.replaceAll("_", " ")): never {
  throw new HttpError(status, id, message);
}

export const errorBody = (status: number, id: string, message: string) => ({
  id,
  message,
  status_code: status,
});

function parseBody<T>(shape: ZodType<T>, value: unknown): T {
  const parsed = shape.safeParse(value);
  return parsed.success ? parsed.data : fail(400, "invalid_params", prettifyError(parsed.error));
}

// --- Sessions ---

const cookieNames = { token: "QELTOKEN", csrf: "QELCSRF", user: "QELUSERID" };
/** Pictures, players and web views don't send an `Authorization` header, so these paths also accept the cookie. */
const cookiePaths = /^(\/api\/v1\/files|\/media|\/perf|\/preview)\//;

export function createSession(userId: Id): Session {
  const session = { token: secret(), csrf: secret(), user_id: userId };
  data.sessions.set(session.token, session);
  return session;
}

/** Signs the user in with this response. */
export function openSession(reply: FastifyReply, userId: Id): void {
  const { token, csrf } = createSession(userId);
  // Browsers delete cookies without an expiry date when they are closed, but the app keeps its session.
  const cookie = { path: "/", sameSite: "lax", maxAge: 31 * 24 * 3600 } as const;
  reply
    .headers({ Token: token, "User-Id": userId, "X-Csrf-Token": csrf })
    .setCookie(cookieNames.token, token, { ...cookie, httpOnly: true })
    .setCookie(cookieNames.csrf, csrf, cookie)
    .setCookie(cookieNames.user, userId, cookie);
}

export function clearCookies(reply: FastifyReply): void {
  for (const name of Object.values(cookieNames)) reply.clearCookie(name, { path: "/", sameSite: "lax" });
}

export function bearerToken(request: FastifyRequest): string | undefined {
  return /^bearer\s+(\S+)/i.exec(request.headers.authorization ?? "")?.[1];
}

export function sessionOf(request: FastifyRequest): Session | undefined {
  const cookie =
    request.method === "GET" && cookiePaths.test(request.url) && request.cookies[cookieNames.token];
  return data.sessions.get(bearerToken(request) ?? (cookie || ""));
}

export const refuseSession = () =>
  fail(401, "api.context.session_expired.app_error", "The session has expired, sign in again.");

export function registerRoutes(app: FastifyInstance): void {
  for (const { method, url, open, handler } of routes) {
    app.route({
      method,
      url,
      handler: async (request, reply) => {
        const session = open ? undefined : (sessionOf(request) ?? refuseSession());
        const csrf = request.headers["x-csrf-token"];
        if (session && csrf && csrf !== session.csrf) fail(403, "invalid_csrf");
        const result = await handler({
          userId: session?.user_id ?? "",
          params: request.params as never,
          query: request.query as Record<string, string | undefined>,
          body: (shape) => parseBody(shape, request.body),
          request,
          reply,
        });
        // Bytes and pages are sent by the handler itself.
        if (reply.sent) return reply;
        const text = JSON.stringify(result ?? { status: "OK" });
        return reply.type("application/json; charset=utf-8").send(text);
      },
    });
  }
}
