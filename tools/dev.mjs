// Runs the app with fast refresh on its own port, together with the local service.
import { createServer } from "node:net";
import { install, run, bin, servicePort } from "./lib.mjs";

const isFree = (port, host) =>
  new Promise((done) => {
    const probe = createServer().on("error", () => done(false));
    probe.listen(port, host, () => probe.close(() => done(true)));
  });

// `npm start` may be running on the default port. Without the host, macOS would call that port free.
let service = Number(servicePort());
while (!process.env.PORT && !(await isFree(service, "localhost"))) service++;
// The service accepts requests from this origin only, so Expo must not choose another port by itself.
let app = 8081;
while (!(await isFree(app))) app++;

await install();
await Promise.race([
  run(bin("tsx"), [
    "watch",
    "service/main.ts",
    "--dev",
    "--origin",
    `http://localhost:${app}`,
    "--port",
    String(service),
  ]),
  run(bin("expo"), ["start", "--web", "--port", String(app)], {
    env: { EXPO_PUBLIC_SERVER_URL: `http://localhost:${service}` },
  }),
]);
// In a terminal, Ctrl+C ends only Expo.
process.exit();
