// Runs only the end-to-end tests. Arguments are passed to Playwright: npm run e2e -- sign_in --headed
import { buildWeb, chromium, install, run, bin } from "./lib.mjs";

await install();
const browser = await chromium();
await buildWeb();
await run(bin("playwright"), ["test", "-c", "e2e", ...process.argv.slice(2)], {
  env: { CHROMIUM_PATH: browser },
});
