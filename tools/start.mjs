// Builds the browser app and serves it with the local service and its demo data.
import { buildWeb, install, run, bin, servicePort, web } from "./lib.mjs";

const port = servicePort();
await install();
await buildWeb();
await run(bin("tsx"), ["service/main.ts", "--dev", "--web", web, "--port", port]);
