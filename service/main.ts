/**
 * The local service: everything that the client talks to, in one process, with demo data.
 *
 *     npx tsx service/main.ts --port 8090 --web dist/web --dev
 *
 * Tests call `startService` and get a free port.
 */

import cookie from "@fastify/cookie";
import cors from "@fastify/cors";
import multipart from "@fastify/multipart";
import files from "@fastify/static";
import websocket from "@fastify/websocket";
import fastify from "fastify";
import type { AddressInfo } from "node:net";
import { resolve } from "node:path";
import { parseArgs } from "node:util";

import "./routes/account/accounts";
import "./routes/messaging/channels";
import "./routes/system/commands";
import "./routes/organisation/departments";
import "./routes/organisation/enterprises";
import "./routes/system/entrances";
import "./routes/messaging/files";
import "./routes/organisation/invites";
import "./routes/messaging/members";
import "./routes/messaging/search";
import "./routes/objectives";
import "./routes/system/otherApps";
import "./routes/system/pages";
import "./routes/posts";
import "./routes/progress";
import "./routes/system/resources";
import "./routes/system/lastUsed";
import "./routes/work/labels";
import "./routes/work/taskChanges";
import "./routes/work/taskParents";
import "./routes/work/taskStatistics";
import "./routes/work/team";
import "./routes/work/templates";

import { apiPath, errorBody, HttpError, registerRoutes } from "./core/http";
import { acceptSocket, clearHub, serverVersion, simulatedFaults } from "./core/hub";
import { seedDemo } from "./demo/demo";
import type { Seed } from "./demo/demo";
import { registerDevSwitches } from "./dev";
import { startReminders } from "./routes/work/notices";

interface ServiceOptions {
  /** When 0 or omitted, any free port. */
  port?: number;
  /** By default localhost, which a phone in the same network can't reach. */
  host?: string;
  /** Folder of the browser build. */
  web?: string;
  /** Origins of development servers that may call the service. */
  origins?: string[];
  seed?: Seed;
  /** Enables the test switches under /dev, and replies to "echo …" in the company chat. */
  dev?: boolean;
}

export interface Service {
  port: number;
  url: string;
  close: () => Promise<void>;
}

/** Requests for these paths are never answered with the page of the browser build. */
const ownPaths = /^\/(_expo|api|assets|static|media|perf|preview|datatrack|invite|dev)(\/|$)/;

export async function startService(options: ServiceOptions = {}): Promise<Service> {
  clearHub();
  seedDemo(options.seed ?? "demo");

  const app = fastify({
    bodyLimit: 20_000_000,
    forceCloseConnections: true,
    routerOptions: { maxParamLength: 500 },
  });
  // An empty body counts as no body, even if its content type is JSON.
  app.addContentTypeParser("application/json", { parseAs: "string" }, (_request, text, done) => {
    try {
      done(null, text ? JSON.parse(String(text)) : undefined);
    } catch {
      done(new HttpError(400, "invalid_params", "The body is not JSON."));
    }
  });
  app.addContentTypeParser("*", { parseAs: "string" }, (_request, text, done) => done(null, text));

  app.setErrorHandler<Error & { statusCode?: number }>((error, _request, reply) => {
    const isHttpError = error instanceof HttpError;
    const status = isHttpError ? error.status : (error.statusCode ?? 500);
    if (!isHttpError && status >= 500) console.error(error);
    const id = isHttpError ? error.id : status < 500 ? "invalid_params" : "internal_error";
    return reply.status(status).send(errorBody(status, id, error.message));
  });

  await app.register(cookie);
  await app.register(multipart, { limits: { fileSize: 104_857_600, files: 1 } });
  await app.register(websocket, { options: { maxPayload: 1_000_000 } });
  if (options.origins?.length) {
    await app.register(cors, {
      origin: options.origins,
      credentials: true,
      methods: ["GET", "POST", "PUT", "DELETE"],
      // The header of the test switches is missing here, so that no page of another origin can use them.
      allowedHeaders: [
        "Accept-Language",
        "Authorization",
        "Content-Type",
        "X-CSRF-Token",
        "X-Requested-With",
      ],
      exposedHeaders: ["Token", "User-Id", "X-Csrf-Token", "X-Version-Id", "X-Cluster-Id"],
    });
  }
  app.addHook("onRequest", async (_request, reply) => {
    reply.headers({ "X-Version-Id": serverVersion, "X-Cluster-Id": "local" });
  });

  if (options.dev) registerDevSwitches(app);
  registerRoutes(app);
  app.get(
    `${apiPath}/websocket`,
    {
      websocket: true,
      preValidation: async (_request, reply) => {
        if (Date.now() < simulatedFaults.refuse.until)
          return reply.status(simulatedFaults.refuse.status).send();
      },
    },
    acceptSocket,
  );

  if (options.web) {
    await app.register(files, {
      root: options.web,
      wildcard: true,
      cacheControl: false,
      // A file with a hash in its name never changes, so browsers don't have to request it again.
      setHeaders(reply, path) {
        const hasContentHash = /[-.][0-9a-f]{32}\.\w+$/.test(path);
        reply.setHeader("Cache-Control", `public, max-age=${hasContentHash ? "31536000, immutable" : 0}`);
      },
    });
  }
  app.setNotFoundHandler((request, reply) => {
    const isPage = request.method === "GET" && !ownPaths.test(request.url);
    if (options.web && isPage) return reply.sendFile("index.html");
    return reply.status(404).send(errorBody(404, "not_found", "There is nothing here."));
  });

  const stopReminders = startReminders();
  app.addHook("onClose", async () => {
    stopReminders();
    clearHub();
  });

  await app.listen({ port: options.port ?? 0, host: options.host ?? "localhost" });
  const { port } = app.server.address() as AddressInfo;
  return { port, url: `http://localhost:${port}`, close: () => app.close() };
}

async function runFromCommandLine() {
  const { values } = parseArgs({
    options: {
      port: { type: "string", default: "8090" },
      host: { type: "string" },
      web: { type: "string" },
      origin: { type: "string", multiple: true },
      tz: { type: "string" },
      seed: { type: "string", default: "demo" },
      dev: { type: "boolean", default: false },
    },
  });
  // By default, days and months begin as on this machine, so that a browser on it agrees.
  if (values.tz) process.env.TZ = values.tz;
  const port = Number(values.port);
  const { url } = await startService({
    port,
    host: values.host,
    web: values.web && resolve(values.web),
    origins: values.origin,
    seed: values.seed as Seed,
    dev: values.dev,
  }).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== "EADDRINUSE") throw error;
    console.error(
      `Port ${port} is in use. Stop the program that uses it, or choose another: PORT=${port + 1} npm start`,
    );
    process.exit(1);
  });
  // With a development server, the page to open is there. Without `--web`, the service has none.
  const page = values.origin?.[0] ?? (values.web && url);
  const start = page ? `Open ${page}` : `Connect the app to ${url}`;
  console.log(`${start} and sign in as 13800000001 with the password demo1234.`);
}

if (/service[\\/]main\.ts$/.test(process.argv[1] ?? "")) void runFromCommandLine();
