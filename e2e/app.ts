import { test as base, expect, type Locator, type Page } from "@playwright/test";
import { resolve } from "node:path";

import type { Seed } from "../service/demo/demo";
import { startService } from "../service/main";

/** `line` is a method and a path, as in "POST /rules". */
type Send = <T = unknown>(line: string, body?: object) => Promise<T>;

const createSender =
  (base: string, headers: Record<string, string>): Send =>
  async <T>(line: string, body?: object) => {
    const [method, path] = line.split(" ");
    const reply = await fetch(base + path, {
      method,
      headers: { ...headers, ...(body && { "Content-Type": "application/json" }) },
      body: JSON.stringify(body),
    });
    const text = await reply.text();
    if (!reply.ok) throw new Error(`${line}: ${reply.status} ${text}`);
    return JSON.parse(text) as T;
  };

export class Service {
  /** Sends requests to the service's test switches, which cause trouble on demand and show data for testers only. */
  readonly dev: Send;

  constructor(readonly url: string) {
    this.dev = createSender(`${url}/dev`, { "X-Dev": "1" });
  }

  smsCode = async (phone: string) => (await this.dev<{ code: string }>(`GET /sms/${phone}`)).code;

  /** Returns a function that sends requests as another member, without a browser. */
  async actAs(phone: string) {
    const { token } = await this.dev<{ token: string }>("POST /session", { phone });
    return createSender(`${this.url}/api/v1`, { Authorization: `BEARER ${token}` });
  }
}

/** What a user sees and does. Covered and closing screens are still in the page, but inert, and are left out here. */
export class App {
  constructor(readonly page: Page) {}

  private usable = () => this.page.locator(":not([inert] *)");

  /** Finds no text that is still in a field: a message counts only when it has been sent. */
  text = (text: string | RegExp) =>
    this.page.getByText(text, { exact: true }).and(this.usable()).and(this.page.locator(":not(textarea)"));
  field = (label: string) => this.page.getByLabel(label, { exact: true }).and(this.usable());
  type = (label: string, text: string) => this.field(label).fill(text);

  private readonly pressedAt = new Map<string, number>();

  /** Waits before it presses the same target again, because buttons ignore a second press within half a second. */
  async press(target: string | Locator, options?: Parameters<Locator["click"]>[0]) {
    const button = typeof target === "string" ? this.text(target) : target;
    const name = String(button);
    const enabledAt = (this.pressedAt.get(name) ?? 0) + 500;
    await this.page.waitForTimeout(Math.max(0, enabledAt - Date.now()));
    await button.click(options);
    this.pressedAt.set(name, Date.now());
  }

  /** Scrolls a list with the wheel until the row is visible. Lists load and draw rows as they are scrolled. */
  async scrollTo(row: Locator) {
    const scroll = async () => {
      await this.page.mouse.wheel(0, 3000);
      return row.isVisible();
    };
    await expect.poll(scroll, { timeout: 60_000 }).toBe(true);
  }

  /** Lets timers come later than the keys and taps of a fast user, as on a busy computer. */
  async delayTimers(delay = 300) {
    await this.page.evaluate((extra) => {
      const { setTimeout } = window;
      const delayed = (run: () => void, ms = 0) => setTimeout(run, ms + extra);
      window.setTimeout = delayed as typeof setTimeout;
    }, delay);
  }

  /** Opens the app as on a device where it has run before. */
  async open() {
    await this.page.addInitScript(() => {
      localStorage.setItem("isFirst", "true");
      // As in older browsers that are still in use, such as Chrome 109, the last one for Windows 7.
      for (const name of ["canParse", "parse"]) Reflect.deleteProperty(URL, name);
      for (const name of ["toReversed", "toSorted", "toSpliced", "with"])
        Reflect.deleteProperty(Array.prototype, name);
      for (const name of ["union", "intersection", "difference"]) Reflect.deleteProperty(Set.prototype, name);
      for (const owner of [Object, Map]) Reflect.deleteProperty(owner, "groupBy");
    });
    await this.page.goto("/");
  }

  async signIn(phone = "13800000001") {
    await this.open();
    await this.enterPassword(phone);
    await expect(this.text("我")).toBeVisible();
  }

  /** All demo accounts have the same password. */
  async enterPassword(phone: string) {
    await this.type("手机", phone);
    await this.type("密码", "demo1234");
    await this.press("立即登录");
  }
}

/** For `test.use`: a large window, and a mouse instead of touch. */
export const desk = { viewport: { width: 1440, height: 900 }, hasTouch: false };

interface Fixtures {
  /** The data that the service starts a test with. "demo" has reminders that open by themselves. */
  seed: Seed;
  service: Service;
  app: App;
  /** Another user on another device. */
  colleague: App;
}

export const test = base.extend<Fixtures, { server: Service }>({
  seed: ["small", { option: true }],
  server: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads the names of the fixtures that are needed
    async ({}, provide) => {
      const service = await startService({ dev: true, web: resolve(__dirname, "../dist/web") });
      await provide(new Service(service.url));
      await service.close();
    },
    { scope: "worker" },
  ],
  service: async ({ server, seed }, provide) => {
    await server.dev("POST /reset", { seed });
    await provide(server);
  },
  baseURL: async ({ service }, provide) => provide(service.url),
  app: async ({ page }, provide) => provide(new App(page)),
  colleague: async ({ browser, baseURL }, provide) => {
    const context = await browser.newContext({ baseURL });
    await provide(new App(await context.newPage()));
    await context.close();
  },
});

export { expect };
