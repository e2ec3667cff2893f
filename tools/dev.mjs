// The app with fast refresh on its own port, talking to the local service.
import { install, run, bin, servicePort } from "./lib.mjs";

const service = servicePort();
const app = "8081";

await install();
await Promise.race([
  run(bin("tsx"), [
    "watch",
    "service/main.ts",
    "--dev",
    "--origin",
    `http://localhost:${app}`,
    "--port",
    service,
  ]),
  run(bin("expo"), ["start", "--web", "--port", app], {
    env: { EXPO_PUBLIC_SERVER_URL: `http://localhost:${service}` },
  }),
]);
