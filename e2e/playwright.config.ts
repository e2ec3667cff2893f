import { defineConfig } from "@playwright/test";

// The service runs in the workers, which need the same time zone as the browser.
const timezoneId = (process.env.TZ = "Asia/Shanghai");

export default defineConfig({
  testDir: ".",
  outputDir: "../test-results",
  // Each worker has a service of its own (see `app.ts`), so that tests may reset it.
  workers: process.env.CI ? 3 : 4,
  fullyParallel: true,
  // On a busy machine a test may be slow, as long as each of its steps finishes in time.
  timeout: 180_000,
  expect: { timeout: 20_000 },
  reporter: process.env.PLAYWRIGHT_JSON_OUTPUT_NAME ? [["list"], ["json"]] : "list",
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    actionTimeout: 30_000,
    locale: "zh-CN",
    timezoneId,
    screenshot: "only-on-failure",
    trace: "retain-on-failure",
    launchOptions: {
      executablePath: process.env.CHROMIUM_PATH ?? "/usr/bin/chromium",
      args: [
        "--disable-quic",
        "--disable-background-networking",
        "--disable-component-update",
        "--disable-sync",
      ],
    },
  },
});
