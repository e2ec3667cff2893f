// A random walker that looks for faults in how the parts of the app work together. It presses whatever a user can,
// while colleagues change and delete what is on the screen, reminders pop up, responses fail or are late, and the
// network drops.
//   npm run walk -- [first seed] [walkers] [minutes]       e.g. npm run walk -- 7 3 10
// Each walker has its own service and browser. Each finding goes to test-results/walk/SEED-N, as a screenshot and the
// last steps. A seed repeats the random numbers but not the timing, so the last steps say more than the seed.
// To extend it, add a line to a table: `moves` (the user), `others` (colleagues and the user's second device),
// `troubles` (service and network), `checks` (what must hold after each step) or `restChecks` (once all is quiet).
import { Buffer } from "node:buffer";
import { spawn } from "node:child_process";
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { chromium as browserPath, buildWeb, install, root, web } from "./lib.mjs";

const [firstSeed = 1, walkers = 1, minutes = 5] = process.argv.slice(2).map(Number);
const STEPS_UNTIL_REST = 25;
const PHONES = ["13800000001", "13800000002", "13800000003", "13800000004"];
const TEXTS = [
  "好",
  "明天下午三点开会",
  "12.5",
  "0",
  "-3",
  "2026",
  "👍🏽 @李四",
  "a".repeat(300),
  "第一行\n第二行",
  " ",
  "13900000001",
];
/** Buttons that are never pressed, because the walk could not continue after them. */
const FORBIDDEN = /确认注销|确认退出|退出登录|退出账户|离职|切换服务器/;
const SENDS = /^(保存|确定|完成|提交|创建|发送|发布|添加|下一步)(\s*[（(]\d+[）)])?$/;
/** Buttons that leave a screen. Those that end a reminder or a question come first, or the walker would be stuck. */
const WAYS_OUT = [
  "完成",
  "确认",
  "确定",
  "放弃",
  "离开",
  "不保存",
  "不调整",
  "知道了",
  "我知道了",
  "好的",
  "暂不更新",
  "返回",
  "关闭",
  "取消",
  "重试",
];

const sleep = (ms) => new Promise((done) => setTimeout(done, ms));
await install();
const { chromium } = await import("@playwright/test");

/** Creates a random generator from a seed. Each actor has its own, so that none changes the numbers of the others. */
function makeChance(seed) {
  const next = () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
  const pick = (list) => list[Math.floor(next() * list.length)];
  /** Draws a row from a table of `[weight, …]`. */
  const draw = (table) => {
    let left = next() * table.reduce((sum, [weight]) => sum + weight, 0);
    return table.find(([weight]) => (left -= weight) < 0) ?? table.at(-1);
  };
  return { next, pick, draw };
}

/** Runs in the page and returns what a user can read and press now. Covered screens are inert. */
function readPage() {
  const isSeen = (element) => {
    if (element.closest("[inert]")) return false;
    const { width, height, top, left, bottom, right } = element.getBoundingClientRect();
    if (!width || !height || bottom <= 0 || right <= 0 || top >= innerHeight || left >= innerWidth)
      return false;
    return element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
  };
  const seen = (selector) => [...document.querySelectorAll(selector)].filter(isSeen);
  const propsOf = (element) =>
    element[Object.keys(element).find((key) => key.startsWith("__reactProps"))] ?? {};

  const targets = [];
  for (const element of seen("body *")) {
    const isField = element.matches("input, textarea");
    const isButton = element.matches("button, a[href], [role=button], [role=tab], [tabindex='0']");
    if (!isField && !isButton && !propsOf(element).onClick) continue;
    if (element.disabled || element.ariaDisabled === "true") continue;
    const { top, left, bottom, right } = element.getBoundingClientRect();
    const x = (Math.max(left, 0) + Math.min(right, innerWidth)) / 2;
    const y = (Math.max(top, 0) + Math.min(bottom, innerHeight)) / 2;
    const hit = document.elementFromPoint(x, y);
    if (!hit || !element.contains(hit)) continue;
    const name =
      element.ariaLabel || element.placeholder || element.innerText || element.role || element.tagName;
    targets.push({ x, y, isField, name: name.trim().replace(/\s+/g, " ").slice(0, 30) });
  }

  const texts = seen("input, textarea").flatMap(({ value, placeholder }) => [value || placeholder]);
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (walker.nextNode()) {
    const { data, parentElement } = walker.currentNode;
    if (data.trim() && isSeen(parentElement)) texts.push(data);
  }

  // The screen's name and properties come from the React component around the element in the middle of the page.
  const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2) ?? document.body;
  let node = middle[Object.keys(middle).find((key) => key.startsWith("__reactFiber"))];
  while (node && !(node.memoizedProps?.id && node.memoizedProps.name && node.memoizedProps.props))
    node = node.return;
  const { name: screen = "?", props = {} } = node?.memoizedProps ?? {};
  const values = Object.entries(props).flatMap(([key, value]) =>
    [value?.id ?? value].flat().map((id) => ({ id, isPerson: /user|staff|member/i.test(key) })),
  );
  const named = values.filter(({ id }) => /^[a-z0-9]{26}$/.test(id));
  const idsOf = (found) => found.map(({ id }) => id);

  return {
    targets,
    texts,
    screen,
    ids: idsOf(named.filter(({ isPerson }) => !isPerson)),
    people: idsOf(named.filter(({ isPerson }) => isPerson)),
    numbers: idsOf(values.filter(({ id }) => Number.isInteger(id) && id > 0)),
    tabs: seen("[role=tab]").filter((tab) => tab.parentElement.role === "tablist").length,
    dialogs: seen("[aria-modal=true]").map((dialog) => dialog.innerText.replace(/\s+/g, " ").slice(0, 60)),
    spinners: seen("[role=progressbar]:not([aria-valuenow])").length,
  };
}

/** Runs in the page and returns the records in the store that the checks compare. */
function readStore() {
  const holder = [...document.querySelectorAll("*")].find((e) =>
    Object.keys(e).some((k) => k.startsWith("__reactContainer")),
  );
  const container = holder[Object.keys(holder).find((key) => key.startsWith("__reactContainer"))];
  const nodes = [container.stateNode?.current ?? container];
  while (nodes.length) {
    const node = nodes.pop();
    if (!node) continue;
    const store = node.memoizedProps?.store;
    if (!store?.getState) {
      nodes.push(node.sibling, node.child);
      continue;
    }
    const { channels, tasks, enterprise, objectives, steps, notices } = store.getState().entities;
    const enterpriseId = enterprise.currentEnterpriseId;
    const pickFields = ({ id, name, status }) => ({ id, name, status });
    return {
      enterpriseId,
      conversations: channels.postedChannelIds ?? [],
      summaries: Object.values(channels.summaries).map(({ channel_id, unread_count }) => ({
        channel_id,
        unread_count,
      })),
      // Tasks of another company are loaded only to name the parents of a reminder's task. No event updates them.
      tasks: Object.values(tasks.tasks)
        .filter((task) => task?.enterprise_id === enterpriseId)
        .map(pickFields),
      objectives: Object.values(objectives.objectives).filter((o) => o?.enterprise_id === enterpriseId),
      checklists: Object.entries(steps.orderedStepIdsMap).map(([taskId, ids]) => [
        taskId,
        ids.map((id) => steps.stepMap[id]),
      ]),
      reminders: notices.unconfirmedSendingIds,
    };
  }
}

const sender = (base, headers) => async (line, body) => {
  const [method, path] = line.split(" ");
  const reply = await fetch(base + path, {
    method,
    headers: { ...headers, ...(body && { "Content-Type": "application/json" }) },
    body: body && JSON.stringify(body),
  });
  const result = await reply.json();
  if (!reply.ok) throw new Error(`${line}: ${reply.status} ${result.id}`);
  return result;
};

async function startService() {
  const args = ["--import", "tsx", "service/main.ts", "--port", "0", "--web", web, "--dev"];
  const service = spawn(process.execPath, args, { cwd: root, stdio: ["ignore", "pipe", "inherit"] });
  process.on("exit", () => service.kill());
  const url = await new Promise((done, fail) => {
    service.stdout.on("data", (data) => /http:\S+/.test(data) && done(String(data).match(/http:\S+/)[0]));
    service.on("exit", () => fail(new Error("The service ended")));
  });
  return url;
}

class Walker {
  steps = 0;
  log = [];
  found = new Map();
  screens = new Map();
  pressed = new Map();
  pending = new Set();
  quietSince = Date.now();
  openIds = [];
  isOffline = false;

  constructor(seed) {
    this.seed = seed;
    this.phone = PHONES[seed % 2];
    [this.user, this.colleagues, this.bad] = [1, 2, 3].map((row) => makeChance(seed * 10 + row));
  }

  note(text) {
    this.log.push(`${this.steps} ${new Date().toISOString().slice(14, 23)} ${text}`);
    if (this.log.length > 200) this.log.shift();
  }

  async start() {
    const url = await startService();
    Object.assign(this, { url, dev: sender(`${url}/dev`, { "X-Dev": "1" }) });
    this.browser = await chromium.launch({ executablePath: await browserPath() });
    this.context = await this.browser.newContext({
      viewport: { width: 390, height: 844 },
      isMobile: true,
      hasTouch: true,
      locale: "zh-CN",
      timezoneId: "Asia/Shanghai",
    });
    await this.context.addInitScript(() => {
      if (location.protocol === "http:") localStorage.setItem("isFirst", "true");
      // A new window would receive all further presses, and so would the browser's prompt before a call or an email.
      window.open = () => null;
      navigation.addEventListener("navigate", (event) => {
        if (/^(tel|mailto):/.test(event.destination.url)) event.preventDefault();
      });
    });
    this.page = await this.context.newPage();
    this.context.on("page", async (page) => {
      await page.close().catch(() => {});
      await this.page.bringToFront().catch(() => {});
    });
    this.page.on("dialog", (dialog) => dialog.accept().catch(() => {}));
    this.page.on("pageerror", (error) => void this.report("page error", error.stack ?? error.message));
    const chosen = { name: "图.png", mimeType: "image/png", buffer: Buffer.from(PNG, "base64") };
    this.page.on("filechooser", (chooser) => chooser.setFiles(chosen).catch(() => {}));
    this.page.on("request", (request) => {
      if (request.url().includes("/api/")) this.pending.add(request);
      // The app logs errors that a screen or a row has caught. A script that can't be loaded offline is no finding.
      const loggedError = request.url().endsWith("/v1/logs") ? request.postData() : "";
      if (loggedError && !loggedError.includes("AsyncRequireError"))
        void this.report("error logged by the app", loggedError);
    });
    this.page.on("response", (response) => {
      const method = response.request().method();
      const { pathname } = new URL(response.url());
      if (pathname.startsWith("/api/") && (method !== "GET" || !response.ok()))
        this.note(`  ${response.status()} ${method} ${pathname.slice(7)}`);
    });
    for (const event of ["requestfinished", "requestfailed"])
      this.page.on(event, (request) => this.pending.delete(request) && (this.quietSince = Date.now()));
    // Requests that a reload aborts don't always emit an event.
    this.page.on("domcontentloaded", () => this.pending.clear());
    this.page.on("requestfailed", (request) => (this.lacksScript ||= request.resourceType() === "script"));

    this.apis = [];
    for (const phone of [this.phone, ...PHONES]) {
      const { token, user_id } = await this.dev("POST /session", { phone });
      this.apis.push(
        Object.assign(sender(`${url}/api/v1`, { Authorization: `BEARER ${token}` }), { userId: user_id }),
      );
    }
    await this.page.goto(url);
    await this.signIn();
    const store = await this.page.evaluate(readStore);
    this.enterpriseId = store.enterpriseId;
  }

  usable = () => this.page.locator(":not([inert] *)");
  async signIn() {
    const field = (label) => this.page.getByLabel(label, { exact: true }).and(this.usable());
    await field("手机").fill(this.phone);
    await field("密码").fill("demo1234");
    await this.page.getByText("立即登录", { exact: true }).and(this.usable()).click();
    await sleep(3000);
  }

  read = () => this.page.evaluate(readPage);

  async press({ x, y, name }, { kind = "press", ...options } = {}) {
    this.note(`${kind} “${name}” on ${this.now.screen}`);
    this.pressed.set(name, (this.pressed.get(name) ?? 0) + 1);
    await this.page.mouse.click(x, y, options);
  }

  /** Prefers targets that have rarely been pressed. */
  drawTarget(targets = this.now.targets) {
    const allowed = targets.filter(({ name }) => !FORBIDDEN.test(name));
    const weigh = ({ name }) => 1 / (1 + (this.pressed.get(name) ?? 0));
    return allowed.length ? this.user.draw(allowed.map((target) => [weigh(target), target]))[1] : undefined;
  }

  async step() {
    this.steps++;
    // Going back from the tabs leaves the app.
    if (!this.page.url().startsWith(this.url)) await this.page.goto(this.url);
    this.now = await this.read();
    const { screen } = this.now;
    this.screens.set(screen, (this.screens.get(screen) ?? 0) + 1);
    this.openIds = [...this.now.ids, ...this.openIds].slice(0, 4);
    if (this.now.texts.includes("立即登录")) {
      this.note("sign in");
      return this.signIn().catch(() => this.page.reload());
    }
    if (this.colleagues.next() < 0.5) void this.interfere("other", others, this.colleagues);
    if (this.bad.next() < 0.12) void this.interfere("trouble", troubles, this.bad);
    await this.user.draw(moves)[1](this);
    await sleep(50 + this.user.next() * 350);
    this.now = await this.read();
    await this.check(checks);
    if (this.steps % STEPS_UNTIL_REST === 0) await this.rest();
  }

  async interfere(kind, table, chance) {
    const [, name, act] = chance.draw(table);
    this.note(`  ${kind}: ${name}`);
    try {
      await act(this, chance);
    } catch {
      this.note(`  (refused: ${name})`);
    }
  }

  async check(table) {
    for (const [name, isBroken] of table) {
      let what = await isBroken(this);
      // Ignores states that last only a moment, even two in a row, as when a reload is followed by a reminder.
      for (let looks = 0; what && looks < 5; looks++) {
        await sleep(300);
        this.now = await this.read();
        what = await isBroken(this);
      }
      if (what) await this.report(name, what);
    }
  }

  async report(kind, what) {
    const text = String(what);
    const key = `${kind}: ${text.split("\n")[0].replace(/\d+/g, "#").slice(0, 80)}`;
    const times = (this.found.get(key) ?? 0) + 1;
    this.found.set(key, times);
    if (times > 1) return;
    const folder = join(root, "test-results/walk", `${this.seed}-${this.found.size}`);
    mkdirSync(folder, { recursive: true });
    const lines = [
      `seed ${this.seed}, step ${this.steps}, ${this.phone}, screen ${this.now?.screen}`,
      kind,
      text,
      "",
      ...this.log.slice(-80),
    ];
    writeFileSync(join(folder, "steps.txt"), lines.join("\n"));
    console.log(`${this.seed}-${this.found.size} ${this.now?.screen}: ${kind}: ${text.slice(0, 200)}`);
    await this.page.screenshot({ path: join(folder, "screen.png") }).catch(() => {});
  }

  /** Ends all trouble, then checks that the app settles and that the user can get back to the tabs. */
  async rest() {
    this.note("rest");
    await this.dev("DELETE /rules");
    await this.context.setOffline(false);
    this.isOffline = false;
    this.lacksScript = false;
    await sleep(5000);
    this.now = await this.read();
    await this.check([...checks, ...restChecks]);
    await this.leaveAll();
  }

  async leaveAll() {
    let stuck = 0;
    for (let presses = 0; presses < 60 && stuck < 6; presses++) {
      this.now = await this.read();
      const { screen, targets, texts, tabs, dialogs } = this.now;
      if (tabs >= 5 || texts.includes("立即登录")) return;
      const named = (name) => targets.find((target) => target.name === name);
      const button = named(WAYS_OUT.find(named));
      const ways = ["back", "Escape", button ? "button" : "back"];
      // Going back would answer a question with "stay", and would leave a reminder unanswered.
      const way = dialogs.length || screen === "NoticeModal" ? ways.at(-1 - (stuck % 3)) : ways[stuck % 3];
      this.note(`leave ${screen} by ${way}`);
      if (way === "back") await this.page.evaluate(() => history.back());
      else if (way === "Escape") await this.page.keyboard.press("Escape");
      else await this.press(button);
      await sleep(900);
      const now = await this.read();
      stuck = now.screen === screen && String(now.texts) === String(texts) ? stuck + 1 : 0;
    }
    await this.report("no way out", `${this.now.screen}: ${this.now.texts.join(" ").slice(0, 150)}`);
    await this.page.reload();
    await sleep(3000);
  }

  /** Returns the id of a record that the user has open or has just left, or else of any task. */
  async target(chance) {
    let ids = chance.next() < 0.8 ? this.openIds : [];
    if (!ids.length) {
      const page = { start: 0, count: 20 };
      const tasks = await this.apis[0](`POST /enterprises/${this.enterpriseId}/tasks/list`, page);
      ids = tasks.map(({ id }) => id);
    }
    const id = chance.pick(ids);
    this.note(`  → ${id}`);
    return id;
  }
}

const PNG =
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

// --- The user ---

async function press(w) {
  const target = w.drawTarget();
  if (target) await w.press(target);
}

const pressBy = (options) => async (w) => {
  const target = w.drawTarget(w.now.targets.filter(({ isField }) => !isField));
  if (target) await w.press(target, options);
};

async function type(w) {
  const field = w.drawTarget(w.now.targets.filter(({ isField }) => isField));
  if (!field) return;
  await w.press(field);
  const text = w.user.pick(TEXTS);
  const hasEnter = w.user.next() < 0.4;
  w.note(`  type “${text.slice(0, 20)}”${hasEnter ? " and Enter" : ""}`);
  await w.page.keyboard.insertText(text);
  if (hasEnter) await w.page.keyboard.press("Enter");
}

/** Fills in all fields and sends the form, because random presses hardly ever complete one. */
async function sendForm(w) {
  for (const field of w.now.targets.filter(({ isField }) => isField)) {
    await w.press(field);
    await w.page.keyboard.press("ControlOrMeta+A");
    await w.page.keyboard.insertText(w.user.pick(TEXTS));
  }
  w.now = await w.read();
  const button = w.now.targets.find(({ name }) => SENDS.test(name));
  if (button) await w.press(button);
  else await press(w);
}

async function goBack(w) {
  w.note(`back from ${w.now.screen}`);
  await w.page.evaluate(() => history.back());
}

async function pressEscape(w) {
  w.note(`Escape on ${w.now.screen}`);
  await w.page.keyboard.press("Escape");
}

async function scroll(w) {
  await w.page.mouse.move(195, 420);
  await w.page.mouse.wheel(0, w.user.pick([-600, 400, 1200]));
}

async function reload(w) {
  if (w.isOffline) return;
  w.note(`reload on ${w.now.screen}`);
  await w.page.reload();
  await sleep(1500);
}

/** [weight, what the user does] */
const moves = [
  [70, press],
  [7, pressBy({ kind: "long press", delay: 700 })],
  // A right click lists the actions that a swipe reveals on phones.
  [4, pressBy({ kind: "right press", button: "right" })],
  [15, type],
  [8, sendForm],
  [6, goBack],
  [3, pressEscape],
  [8, scroll],
  [1, reload],
];

// --- Colleagues, and the user on other devices ---

/** Sends a request in which `{}` stands for the id of an open record. */
const onTarget = (line, makeBody) => async (w, chance) => {
  const id = await w.target(chance);
  return chance.pick(w.apis)(line.replace("{}", id), await makeBody?.(w, chance));
};

/** Acts on a random entry of one of the open task's lists, as its author if possible. */
const onListed = (list, act) => async (w, chance) => {
  const id = await w.target(chance);
  const listed = await w.apis[0](`GET /channels/${id}/${list}`);
  const one = chance.pick(listed);
  if (!one) return;
  const author = w.apis.find(({ userId }) => userId === one.user_id) ?? w.apis[0];
  await author(act(one.id, id));
};

async function remind(w, chance) {
  const channel_id = await w.target(chance);
  // Ends here for objectives, because the app offers no reminders in them.
  await w.apis[0](`GET /tasks/${channel_id}`);
  const { id } = await w.apis[0]("POST /notices", {
    enterprise_id: w.enterpriseId,
    name: `提醒${w.steps}`,
    receivers: [w.apis[0], w.apis[2]].map(({ userId }) => ({ range_type: "staff", range_id: userId })),
    next_at: Date.now() + 3600_000,
    repeat_rule: { type: "" },
    comment: "",
    version: 2,
    channel_id,
  });
  w.noticeId = id;
  await w.dev(`POST /notices/${id}/due`);
}

async function answerReminders({ apis: [own] }) {
  const open = await own("GET /notices/sendings/0/unconfirmed/after/20");
  for (const { notice_sending } of open) await own(`PUT /notices/sendings/${notice_sending.id}/confirmed`);
}

/** Deletes an open record whose id is a number. Its kind is a guess. */
async function deleteNumbered(w, chance) {
  if (!w.now.numbers.length) return;
  const kind = chance.pick(["departments", "notices", "steps", "files"]);
  await w.apis[1](`DELETE /${kind}/${chance.pick(w.now.numbers)}`);
}

async function dismiss(w, chance) {
  const enterprise = `/enterprises/${w.enterpriseId}`;
  const found = await w.apis[1](`POST ${enterprise}/search/staffs`, { term: "林", start: 0, count: 50 });
  const open = w.now.people.filter((id) => w.apis.every(({ userId }) => userId !== id));
  const user_ids = [chance.pick([...open, ...found.map(({ user_id }) => user_id)])];
  await w.apis[1](`POST ${enterprise}/staffs/dismiss`, { user_ids, inheritor_ids: null });
}

async function deleteDepartment(w, chance) {
  const departments = await w.apis[1](`GET /enterprises/${w.enterpriseId}/departments/0/children`);
  await w.apis[1](`DELETE /departments/${chance.pick(Object.keys(departments))}`);
}

/** [weight, name, what they do]; the service may refuse the request */
const others = [
  [4, "task deleted", onTarget("DELETE /tasks/{}")],
  [3, "task renamed", onTarget("POST /tasks/{}/modify", (w) => ({ name: `改名${w.steps}` }))],
  [2, "task finished", onTarget("PUT /tasks/{}/finish")],
  [2, "task restored", onTarget("PUT /tasks/{}/restore")],
  [
    2,
    "task moved",
    onTarget("POST /tasks/{}/parents", async (w, c) => ({ parent_ids: [await w.target(c)] })),
  ],
  [2, "user taken out", onTarget("DELETE /channels/{}/members", (w) => [w.apis[0].userId])],
  [2, "objective deleted", onTarget("DELETE /objectives/{}")],
  [
    2,
    "objective advanced",
    onTarget("PUT /objectives/{}/finished_amount", (w) => ({ finished_amount: w.steps })),
  ],
  [1, "objective renamed", onTarget("PUT /objectives/{}/patch", (w) => ({ name: `目标${w.steps}` }))],
  [
    3,
    "message",
    onTarget("POST /channels/{}/posts", (w) => ({ message: `话${w.steps}`, pending_ids: [-Date.now()] })),
  ],
  [3, "message recalled", onListed("posts/0/before/10", (id) => `PUT /posts/${id}/recall`)],
  [2, "step written", onTarget("POST /channels/{}/steps", (w) => ({ content: `步骤${w.steps}` }))],
  [2, "step deleted", onListed("steps/0/after/50", (id) => `DELETE /steps/${id}`)],
  [
    2,
    "report deleted",
    onListed("reports/0/before/20", (id, task) => `DELETE /channels/${task}/reports/${id}`),
  ],
  [2, "file deleted", onListed("files/0/before/20", (id) => `DELETE /files/${id}`)],
  [5, "reminder due", remind],
  [2, "reminder deleted", (w) => w.noticeId && w.apis[0](`DELETE /notices/${w.noticeId}`)],
  [1, "reminders answered", answerReminders],
  [4, "open record deleted", deleteNumbered],
  [1, "member dismissed", dismiss],
  [1, "department deleted", deleteDepartment],
];

// --- Service and network ---

/** Leaves out the app's scripts: a screen whose script is missing shows an error by design. */
const PATHS = ["channels", "enterprises", "tasks", "objectives", "posts", "notices", "staffs"];
const METHODS = ["GET", "GET", "POST", "PUT", "DELETE"];
const ANSWERS = [
  { status: 500 },
  { status: 404 },
  { status: 403 },
  { delay_ms: 1500 },
  { delay_ms: 4000 },
  { drop: true },
];

const spoilAnswers = (w, { pick }) =>
  w.dev("POST /rules", {
    path: `/${pick(PATHS)}/**`,
    method: pick(METHODS),
    times: pick([1, 2, 5]),
    ...pick(ANSWERS),
  });

async function goOffline(w, chance) {
  w.isOffline = true;
  await w.context.setOffline(true);
  await sleep(chance.pick([800, 4000]));
  await w.context.setOffline(false);
  w.isOffline = false;
}

/** [weight, name, what goes wrong] */
const troubles = [
  [8, "responses fail or are late", spoilAnswers],
  [2, "events come late", (w) => w.dev("POST /rules", { event: "*", delay_ms: 2500 })],
  [2, "trouble ends", (w) => w.dev("DELETE /rules")],
  [2, "socket dropped", (w, { pick }) => w.dev("POST /sockets/drop", { refuse_ms: pick([0, 2000]) })],
  [2, "offline for some seconds", goOffline],
];

// --- What must hold ---

const find = (texts, pattern) => texts.find((text) => pattern.test(text));

/** [name, what is broken, if anything]; checked after each step */
const checks = [
  [
    "broken screen",
    ({ now, lacksScript }) =>
      !lacksScript && now.texts.includes("出错了") && `${now.screen} ${now.texts.join(" ").slice(0, 80)}`,
  ],
  [
    "empty page",
    ({ now, page, url }) => page.url().startsWith(url) && !now.texts.length && !now.spinners && now.screen,
  ],
  [
    "raw value",
    ({ now }) =>
      find(now.texts, /undefined|\bnull\b|\bNaN\b|\[object |mobile\.[a-z_]+|Invalid Date|Infinity/),
  ],
  ["several dialogs", ({ now }) => now.dialogs.length > 1 && now.dialogs.join(" | ")],
];

/** [name, what is broken, if anything]; checked after some seconds without trouble */
const restChecks = [
  [
    "endless spinner",
    async (w) => {
      const latest = Date.now() + 40_000;
      while (
        w.now.spinners &&
        Date.now() < latest &&
        (w.pending.size || Date.now() - w.quietSince < 15_000)
      ) {
        await sleep(1000);
        w.now = await w.read();
      }
      return w.now.spinners && `${w.now.screen}: ${w.now.texts.join(" ").slice(0, 100)}`;
    },
  ],
  [
    "conversations differ",
    async (w) => {
      const { enterpriseId, conversations, summaries } = await w.page.evaluate(readStore);
      if (!conversations.length || enterpriseId !== w.enterpriseId) return;
      const expected = await w.apis[0](
        `GET /enterprises/${enterpriseId}/real/channels/0/${conversations.length}`,
      );
      const expectedIds = expected.map(({ id }) => id);
      const at = expectedIds.findIndex((id, i) => id !== conversations[i]);
      const missing = expectedIds.filter((id) => !conversations.includes(id));
      if (at >= 0) return `row ${at} is ${conversations[at]}, not ${expectedIds[at]}; missing: ${missing}`;
      const ids = summaries.map(({ channel_id }) => channel_id).slice(0, 100);
      const counts = await w.apis[0](`POST /enterprises/${enterpriseId}/channels/posts/summaries`, ids);
      const wrong = counts.find((a) =>
        summaries.some((b) => b.channel_id === a.channel_id && b.unread_count !== a.unread_count),
      );
      return wrong && `unread count of ${wrong.channel_id} is not ${wrong.unread_count}`;
    },
  ],
  [
    "tasks differ",
    async (w) => {
      const { tasks } = await w.page.evaluate(readStore);
      const some = tasks.slice(-50);
      const expected = await w.apis[0](
        "POST /tasks",
        some.map(({ id }) => id),
      );
      for (const { id, name, status } of some) {
        const task = expected.find((other) => other.id === id);
        if (task && (task.name !== name || task.status !== status))
          return `${id} is “${task.name}” ${task.status}, not “${name}” ${status}`;
      }
    },
  ],
  [
    "objectives differ",
    async (w) => {
      const { objectives } = await w.page.evaluate(readStore);
      const ids = objectives.map(({ id }) => id);
      const expected = await w.apis[0](`POST /enterprises/${w.enterpriseId}/objectives/list`, ids);
      const describe = ({ name, plan_amount, finished_amount, unit }) =>
        `“${name}” ${finished_amount} of ${plan_amount} ${unit ?? ""}`;
      for (const shown of objectives) {
        const objective = expected.find(({ id }) => id === shown.id);
        if (objective && !objective.no_view_auth && describe(objective) !== describe(shown))
          return `${shown.id} is ${describe(objective)}, not ${describe(shown)}`;
      }
    },
  ],
  [
    "checklists differ",
    async (w) => {
      const { checklists } = await w.page.evaluate(readStore);
      const describe = (steps) =>
        steps.map((step) => `${step?.id} ${step?.status} ${step?.content}`).join(", ");
      for (const [taskId, steps] of checklists.slice(-10)) {
        const expected = await w.apis[0](`GET /channels/${taskId}/steps/0/after/500`).catch(() => undefined);
        if (expected && describe(expected) !== describe(steps))
          return `${taskId} has ${describe(expected)}, not ${describe(steps)}`;
      }
    },
  ],
  [
    "reminders differ",
    async (w) => {
      const { reminders } = await w.page.evaluate(readStore);
      const expected = await w.apis[0]("GET /notices/sendings/0/unconfirmed/after/50");
      const ids = expected.map(({ notice_sending }) => notice_sending.id);
      const sorted = (list) => String([...list].sort((a, b) => a - b));
      return sorted(ids) !== sorted(reminders) && `${sorted(ids)} wait, not ${sorted(reminders)}`;
    },
  ],
];

const all = Array.from({ length: walkers }, (_, i) => new Walker(firstSeed + i));

process.on("SIGINT", () => process.exit(1));
process.on("exit", () => {
  for (const { seed, steps, screens, found } of all) {
    console.log(`\nSeed ${seed}: ${steps} steps on ${screens.size} screens`);
    for (const [key, times] of found) console.log(`  ${times} × ${key}`);
  }
  console.log(
    `\nScreens: ${[...new Set(all.flatMap(({ screens }) => [...screens.keys()]))].sort().join(" ")}`,
  );
});

await buildWeb();
const end = Date.now() + minutes * 60_000;
await Promise.all(
  all.map(async (walker) => {
    await walker.start();
    // A step may fail because a page can't be read while it reloads.
    while (Date.now() < end)
      await walker.step().catch(({ message }) => walker.note(`  (${message.split("\n")[0]})`));
    await walker.browser.close();
  }),
);
process.exit(all.some(({ found }) => found.size) ? 1 : 0);
