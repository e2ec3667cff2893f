import { defineConfig } from "@playwright/test";

// The service runs in the workers, at the clock of the browser.
const timezoneId = (process.env.TZ = "Asia/Shanghai");

export default defineConfig({
  testDir: ".",
  outputDir: "../test-results",
  // Each worker has a service of its own (see `app.ts`), so that tests may reset it.
  workers: process.env.CI ? 3 : 4,
  fullyParallel: true,
  // Other work may keep the machine busy: a test takes its time as long as each step gets on.
  timeout: 180_000,
  expect: { timeout: 20_000 },
  // Screens move, and a press may meet a busy machine: what passes only at a second try is told as flaky.
  retries: process.env.CI ? 2 : 0,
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
