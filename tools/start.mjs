// Builds the browser app and serves it with the local service and its demo data.
import { buildWeb, install, run, bin, web } from "./lib.mjs";

await install();
await buildWeb();
await run(bin("tsx"), ["service/main.ts", "--dev", "--web", web, "--port", process.env.PORT ?? "8090"]);
