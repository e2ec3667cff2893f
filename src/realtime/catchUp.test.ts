import * as channels from "@/actions/messaging/channels";
import { createPendingPosts } from "@/actions/messaging/pendingPosts";
import { getPostsBefore } from "@/actions/messaging/postPages";
import { getEnterprisePostSummaries } from "@/actions/messaging/postReading";
import { sendGroupPosts } from "@/actions/messaging/sendQueue";
import { loadDepartmentTree, loadStaffDepartmentFullPaths } from "@/actions/organisation/departments";
import { checkoutEnterprise } from "@/actions/organisation/enterprises";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { purgeOfflineStore } from "@/actions/session/general";
import { logout } from "@/actions/session/signIn";
import { loadNoticeByNoticeIds } from "@/actions/work/notices";
import { Client1 } from "@/client/client1";
import type { UserDataItem } from "@/client/routes/system";
import { AppEventBus } from "@/common/appEventBus";
import type { Id } from "@/records/common";
import type { Post } from "@/records/messaging";
import type { Notice } from "@/records/notices";
import type { EnterpriseInfo, Invite } from "@/records/organisation";
import { getChannel, getPostSummaryById } from "@/store/channels/selectors";
import { getCurrentEnterpriseId, getEnterpriseIds } from "@/store/enterprise/selectors";
import { getLastEventAt } from "@/store/general/selectors";
import { getFirstSending, getUnconfirmedSendingIds } from "@/store/notices/selectors";
import { receivedPostRead, updatePosts } from "@/store/posts/actions";
import { getPost } from "@/store/posts/selectors";
import type { AppStore } from "@/store/types";
import { getFirstInvite } from "@/store/users/selectors";
import { connectToEvents, until, wait } from "@/testing/connectToEvents";

import { receiveEvent } from "./catchUp";
import { changes, parseUserDataToWSMsg } from "./eventFamily";
import { handlerMap } from "./handlerMap";
import { loadQueue } from "./missedEvents";
import { close, init } from "./socket";
import { fixedId, newId, staffOf, tick } from "../../service/core/data";
import { emit } from "../../service/core/hub";
import { createChannel } from "../../service/routes/messaging/channels";
import { createTask } from "../../service/routes/work/tasks";

// Shortens the delays of the connection and of the catch-up.
jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

const [wangwu, lisi, lilei] = ["13800000001", "13800000002", "13800000004"];
const company = fixedId("shilikeji");
const chat = fixedId("shilikejichat");
const otherChat = fixedId("yuanshanshejichat");

jest.setTimeout(20_000);

let service: Awaited<ReturnType<typeof connectToEvents>>;
beforeAll(async () => {
  service = await connectToEvents();
});
afterAll(() => service.close());

async function load(phone = wangwu) {
  const store = await service.signIn(phone);
  await loadScreens(store);
  return store;
}

/** Loads what the message tab and the company chat show. */
async function loadScreens({ dispatch, getState }: AppStore) {
  await dispatch(channels.loadPostChannelList(100));
  await dispatch(channels.loadUnreadPostChannelList(100));
  await dispatch(channels.loadMentionPostChannelList(100));
  await dispatch(channels.loadPostSummaryList(getState().entities.channels.postedChannelIds!));
  await dispatch(getEnterprisePostSummaries(getEnterpriseIds(getState())));
  await dispatch(getPostsBefore(chat, 0, 100));
}

/** Returns the loaded data as the user sees it, without the versions of the records. */
function getSnapshot({ getState }: AppStore) {
  const { channels: slice, posts } = getState().entities;
  const summaries = Object.values(slice.summaries).map((summary) => [
    summary!.channel_id,
    summary!.unread_count,
    summary!.unread_mention_count,
    summary!.last_post?.id,
    summary!.last_post?.status,
  ]);
  return {
    list: slice.postedChannelIds,
    unread: [...slice.unreadPostedChannelIds!].sort(),
    mentions: [...slice.mentionPostedChannelIds!].sort(),
    summaries: Object.fromEntries(summaries.map(([id, ...counts]) => [id, counts])),
    channels: Object.fromEntries(
      Object.values(slice.channels).map((one) => [
        one!.id,
        [one!.name, one!.pinned, one!.notify_props, one!.member_ids, one!.last_post_id],
      ]),
    ),
    totals: Object.values(posts.enterprisePostSummaries).map((one) => [
      one!.enterprise_id,
      one!.unread_count,
    ]),
  };
}

/** Signs in a user, loads the screens and connects. */
async function connect() {
  await service.dev("POST /reset", { seed: "demo" });
  touched.clear();
  const store = await load();
  await service.follow(store);
  await service.dev("DELETE /requests");
  return store;
}

/** Sets how the service responds to the next requests for missed events. */
const setPageRule = (rule: object) =>
  service.dev("POST /rules", { path: "/enterprises/*/queue/**", method: "GET", ...rule });
const release = () => service.dev("POST /rules/page/release");
const countPages = async () =>
  (await service.dev<unknown[]>("GET /requests?path=/enterprises/*/queue/**")).length;
const waitForPages = (count: number) => until(async () => (await countPages()) >= count);

const post = (channel_id: Id, user: string, message: string, props = {}) =>
  service.dev<Post>("POST /posts", {
    channel_id,
    user_id: fixedId(user),
    type: "custom_generic",
    message,
    props,
  });

/** Creates a channel of the user and one colleague. */
const makeChannel = (colleague: string) => {
  const member_ids = [fixedId("wangwu"), fixedId(colleague)];
  return createChannel({ id: newId(), enterprise_id: company, type: "Task", name: "新的", member_ids }).id;
};

/** Simulates a busy minute of the colleagues and on the user's own desktop, in other channels with every call. */
async function simulateActivity(store: AppStore) {
  const { postedChannelIds, channels: records } = store.getState().entities.channels;
  const others = postedChannelIds!.filter((id) => !touched.has(id) && id !== chat);
  const withLilei = others.filter((id) => records[id]!.member_ids.includes(fixedId("lilei")));
  const pinned = others.find((id) => records[id]!.pinned);
  const [muted, task] = withLilei;
  const [oldest, older] = others.reverse();
  for (const id of [oldest, older, pinned, muted, task]) touched.add(id!);

  const [desktop, colleague] = [
    await service.signInOnOtherDevice(wangwu),
    await service.signInOnOtherDevice(lilei),
  ];
  await post(oldest!, "lisi", "最旧的频道又有人说话了");
  await post(makeChannel("lisi"), "lisi", "第一条");
  await post(muted!, "lilei", "看一下", { mention_members: [{ user_id: fixedId("wangwu") }] });
  await post(chat, "lisi", "一");
  const { id } = await post(chat, "lilei", "二");
  await colleague(`PUT /posts/${id}/recall`);
  if (pinned) await desktop(`DELETE /channels/${pinned}/pinned`);
  await desktop(`PUT /channels/${older}/pinned`);
  await desktop(`PUT /channels/${muted}/no_disturbing`);
  await desktop(`POST /channels/${chat}/posts/read`, [id]);
  await colleague(`POST /channels/${task}/members`, [fixedId("hanmeimei")]);
  await desktop(`POST /channels/${task}/posts`, { pending_ids: [-1 - Math.random()], message: "收到" });
}

const touched = new Set<Id>();

describe("the store after a lost connection equals a fresh load", () => {
  const cases: Record<string, (store: AppStore) => Promise<unknown>> = {
    "lost once": (store) => service.whileOffline(() => simulateActivity(store)),

    "removed from an objective and added again": (store) =>
      service.whileOffline(async () => {
        const owner = await service.signInOnOtherDevice(lisi);
        const path = `/channels/${fixedId("revenue")}/members`;
        await owner(`DELETE ${path}`, [fixedId("wangwu")]);
        await owner(`POST ${path}`, [fixedId("wangwu")]);
      }),

    "a new conversation, loaded without its last post id": (store) =>
      service.whileOffline(async () => {
        const id = makeChannel("lilei");
        await post(id, "lilei", "在吗");
        const desktop = await service.signInOnOtherDevice(wangwu);
        const channel = await desktop<object>(`GET /enterprises/${company}/real/channels/${id}`);
        const body = [{ ...channel, last_post_id: undefined }];
        await service.dev("POST /rules", { path: "/enterprises/*/real/channels", method: "POST", body });
      }),

    async "lost again during the catch-up, twice"(store) {
      await setPageRule({ hold: "page", times: 2 });
      await service.whileOffline(() => simulateActivity(store));
      await waitForPages(1);
      await service.whileOffline(() => simulateActivity(store));
      await service.whileOffline(() => simulateActivity(store));
      await release();
      await waitForPages(2);
      await release();
    },

    async "a late response, and events in the meantime"(store) {
      await setPageRule({ hold: "page" });
      await service.whileOffline(() => simulateActivity(store));
      await waitForPages(1);
      await simulateActivity(store);
      await release();
    },

    async "an old response, while a new conversation of the missed events loads"(store) {
      const hold = (path: string, name: string) =>
        service.dev("POST /rules", { path, method: "POST", hold: name, times: 1 });
      const [summaries, newChannels] = [
        "/enterprises/*/channels/posts/summaries",
        "/enterprises/*/real/channels",
      ];
      await hold(summaries, "old");
      await hold(newChannels, "new");
      const { postedChannelIds } = store.getState().entities.channels;
      const load = store.dispatch(channels.loadPostSummaryList(postedChannelIds!));
      await service.waitForRequests(summaries);
      await service.whileOffline(() => simulateActivity(store));
      await service.waitForRequests(newChannels);
      await service.dev("POST /rules/old/release");
      await load;
      await service.dev("POST /rules/new/release");
    },

    async "a request that fails twice"(store) {
      await setPageRule({ status: 503, times: 2 });
      await service.whileOffline(() => simulateActivity(store));
    },

    async "a second page that fails to load at first"(store) {
      await setPageRule({ hold: "page" });
      await service.whileOffline(() => {
        for (let i = 0; i < 500; i++)
          emit("step_updated", { to: [fixedId("wangwu")], enterprise_id: company }, {});
        return simulateActivity(store);
      });
      await waitForPages(1);
      await setPageRule({ status: 503, times: 6 });
      await release();
      await waitForPages(7);
      await simulateActivity(store);
    },

    async "a task with unread messages deleted in another enterprise"(store) {
      const enterprise_id = fixedId("yuanshansheji");
      const { id } = createTask({ enterprise_id, name: "别家的任务", creator_id: fixedId("wangwu") });
      await post(id, "designer1", "在吗");
      await service.waitForEvents(store);
      const desktop = await service.signInOnOtherDevice(wangwu);
      await service.whileOffline(() => desktop(`DELETE /tasks/${id}`));
    },

    async "another enterprise entered during the catch-up"(store) {
      await setPageRule({ hold: "page" });
      await service.whileOffline(() => simulateActivity(store));
      await waitForPages(1);
      await store.dispatch(checkoutEnterprise(fixedId("yuanshansheji")));
      await loadScreens(store);
      // The events of the new enterprise do not wait for the late response.
      const { id } = await post(otherChat, "staff20", "大家好");
      await until(() => getPostSummaryById(store.getState(), otherChat)!.last_post!.id === id);
      await release();
    },

    async "another enterprise entered before the connection is lost"(store) {
      await store.dispatch(checkoutEnterprise(fixedId("yuanshansheji")));
      await loadScreens(store);
      await service.whileOffline(() => post(otherChat, "staff20", "大家好"));
    },
  };

  test.each(Object.keys(cases))("%s", async (name) => {
    const store = await connect();
    await cases[name]!(store);
    await service.waitForResponses(store);
    store.dispatch(close());
    expect(getSnapshot(store)).toEqual(getSnapshot(await load()));
  });
});

describe("a reorganization leaves departments and staff as in a fresh load", () => {
  const people = ["staff3", "lilei", "hanmeimei", "staff20", "staff30"].map(fixedId);
  const [leaver, moved, manager, changed, promoted] = people;

  function getOrganisationSnapshot({ getState }: AppStore) {
    const { departments, staffs } = getState().entities;
    const records = people.map((id) => staffs.profiles[company]![id]!);
    return { departments, staffs: records.map(({ duty, delete_at }) => [duty, !!delete_at]) };
  }

  async function loadOrganisation({ dispatch }: AppStore) {
    await dispatch(loadDepartmentTree(0));
    await dispatch(loadStaffViewsIfNeed(people));
    for (const id of people.slice(1)) await dispatch(loadStaffDepartmentFullPaths(id));
  }

  async function reorganize(store: AppStore) {
    const { departments, rootDepartmentId } = store.getState().entities.departments;
    const idOf = (name: string) => Object.values(departments).find((one) => one!.name === name)!.id;
    const [front, back, design] = ["前端组", "后端组", "产品设计部"].map(idOf);
    const admin = await service.signInOnOtherDevice(wangwu);
    await admin(`POST /departments`, {
      enterprise_id: company,
      name: "测试组",
      parent_id: front,
      manager_id: manager,
      member_ids: [leaver],
    });
    await admin(`POST /departments/members/${front}/target/${design}`, [moved]);
    await admin(`PUT /departments/${design}/single`, { manager_id: promoted });
    await admin(`PUT /departments/${design}/single`, { parent_id: back });
    await admin(`PUT /departments/${front}/single`, { name: "客户端组" });
    await admin(`DELETE /departments/${idOf("战略规划部")}`);
    const staff = store.getState().entities.staffs.profiles[company]![changed!]!;
    const path = `PUT /enterprises/${company}/staffs/${staff.id}/single`;
    await admin(path, { duty: "架构师" });
    await admin(path, { departments: [{ department_id: rootDepartmentId, role: "Member" }] });
    await admin(`POST /enterprises/${company}/staffs/dismiss`, {
      user_ids: [leaver],
      inheritor_ids: [null],
    });
  }

  test.each(["live", "missed"])("%s events", async (way) => {
    const store = await connect();
    await loadOrganisation(store);
    if (way === "live") await reorganize(store);
    else await service.whileOffline(() => reorganize(store));
    await service.waitForResponses(store);
    store.dispatch(close());
    const fresh = await load();
    await loadOrganisation(fresh);
    expect(getOrganisationSnapshot(store)).toEqual(getOrganisationSnapshot(fresh));
  });
});

test.each(["online", "offline", "slow"])("events before the first connection arrive (%s)", async (line) => {
  await service.dev("POST /reset", { seed: "demo" });
  touched.clear();
  const store = await load();
  const askTime = jest.spyOn(Client1, "loadSystemTimestamp");
  if (line === "slow") {
    askTime.mockResolvedValue(tick());
    await simulateActivity(store);
    await service.follow(store);
  } else
    await service.whileOffline(async () => {
      store.dispatch(init());
      if (line === "offline") askTime.mockReturnValue(new Promise(() => {}));
      await until(() => getLastEventAt(store.getState()).queueAt);
      await simulateActivity(store);
    });
  askTime.mockRestore();
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getFirstSending(store.getState())).toBeTruthy();
  expect(getSnapshot(store)).toEqual(getSnapshot(await load()));
});

test.each(["opens", "returns"])(
  "nothing is missed if a slow connection %s after a switch of the enterprise",
  async (how) => {
    const store = await connect();
    const earlier = tick() - 1000;
    let connectNow = () => {};
    const connected = new Promise<void>((resolve) => (connectNow = resolve));
    const { send } = WebSocket.prototype;
    const slowSend = jest.spyOn(WebSocket.prototype, "send").mockImplementation(function (
      this: WebSocket,
      text,
    ) {
      void connected.then(() => send.call(this, text));
    });
    if (how === "opens") {
      store.dispatch(close());
      jest.spyOn(Client1, "loadSystemTimestamp").mockResolvedValueOnce(earlier);
      store.dispatch(init());
    } else {
      const last = { type: "nothing_of_note", update_at: earlier, data: {} };
      const place = { enterprise_id: "", channel_id: "", user_id: "" };
      store.dispatch(receiveEvent(parseUserDataToWSMsg({ ...last, ...place })));
      await service.dev("POST /sockets/drop");
      await until(() => store.getState().websocket.lastDisconnectAt);
    }
    await store.dispatch(checkoutEnterprise(fixedId("yuanshansheji")));
    await store.dispatch(channels.loadPostChannelList(100));
    await store.dispatch(channels.loadPostSummaryList([otherChat]));
    const target = {
      to: [fixedId("wangwu")],
      enterprise_id: fixedId("yuanshansheji"),
      channel_id: otherChat,
    };
    const pinned = { channel_id: otherChat, pinned: true };
    emit("channel_pinned", target, pinned, { event_date: earlier - 1, live: false });
    const { id } = await post(otherChat, "designer2", "到了吗");
    slowSend.mockRestore();
    connectNow();
    await service.waitForResponses(store);
    store.dispatch(close());
    expect(getPostSummaryById(store.getState(), otherChat)?.last_post?.id).toBe(id);
    // Some data was loaded just before the app began to connect.
    expect(getChannel(store.getState(), otherChat)!.pinned).toBe(true);
  },
);

test("nothing is missed at the start if the service's time comes too late", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  const store = await load();
  jest.spyOn(Client1, "loadSystemTimestamp").mockReturnValueOnce(new Promise(() => {}));
  const pinned = { channel_id: fixedId("websitemotion"), pinned: true };
  const target = { to: [fixedId("wangwu")], enterprise_id: company };
  // Later than the "hello", because the tests read only a tenth of a second before it.
  emit("channel_pinned", target, pinned, { event_date: tick() + 1000, live: false });
  await service.follow(store);
  store.dispatch(close());
  expect(getChannel(store.getState(), pinned.channel_id)!.pinned).toBe(true);
});

test("live events do not wait for a queue that does not respond at the start", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  const store = await load();
  await setPageRule({ hold: "page" });
  store.dispatch(init());
  await service.waitForRequests("/enterprises/*/queue/**");
  const pinned = { channel_id: fixedId("websitemotion"), pinned: true };
  emit("channel_pinned", { to: [fixedId("wangwu")], enterprise_id: company }, pinned);
  await until(() => getChannel(store.getState(), pinned.channel_id)!.pinned);
  await release();
  await service.waitForResponses(store);
  store.dispatch(close());
});

test("an event missed during the start arrives even if the queue is always slow", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  const store = await load();
  await setPageRule({ delay_ms: 150, times: 100 });
  const pinned = { channel_id: fixedId("websitemotion"), pinned: true };
  const target = { to: [fixedId("wangwu")], enterprise_id: company };
  emit("channel_pinned", target, pinned, { live: false });
  store.dispatch(init());
  await until(() => getChannel(store.getState(), pinned.channel_id)!.pinned);
  store.dispatch(close());
});

test("events from before the start neither restart the app nor show an invitation again", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  const store = await load();
  const effects: string[] = [];
  const stops = (["PURGE_APP", "RECEIVED_QEL_INVITE"] as const).map((name) =>
    AppEventBus.on(name, () => effects.push(name)),
  );
  const target = { to: [fixedId("wangwu")], enterprise_id: company };
  emit("clear_all_data", target, {});
  emit("invite_deal", target, { invite: { invite_id: "invite" } });
  await setPageRule({ status: 503, times: 6 });
  await service.follow(store);
  for (const stop of stops) stop();
  store.dispatch(close());
  expect(getFirstInvite(store.getState())).toBeTruthy();
  expect(effects).toEqual([]);
});

test("after a purge, events are followed from now on even if the phone is offline at first", async () => {
  const store = await connect();
  await store.dispatch(purgeOfflineStore(close));
  const purgedAt = tick();
  await store.dispatch(checkoutEnterprise(company));
  store.dispatch(close());
  await until(() => getLastEventAt(store.getState()).queueAt);
  expect(getLastEventAt(store.getState()).queueAt).toBeGreaterThan(purgedAt);
});

test.each([
  ["/enterprises/*/real/channels/**", "GET"],
  ["/enterprises/*/channels/posts/summaries", "POST"],
])("a post that arrives before the response of %s counts", async (path, method) => {
  await service.dev("POST /reset", { seed: "demo" });
  const store = await service.signIn(wangwu);
  await service.follow(store);
  await service.dev("POST /rules", { path, method, hold: "page" });
  const loading = loadScreens(store);
  await service.waitForRequests(path);
  await post(fixedId("mobile"), "lilei", "刚刚");
  await wait(50);
  await release();
  await loading;
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getSnapshot(store)).toEqual(getSnapshot(await load()));
});

test("a new user gets none of the previous user's missed events", async () => {
  const store = await connect();
  await setPageRule({ hold: "page" });
  await service.whileOffline(() => simulateActivity(store));
  await waitForPages(1);
  await simulateActivity(store);
  await store.dispatch(logout());
  store.dispatch(close());
  await service.signIn(lisi, store);
  await loadScreens(store);
  await service.follow(store);
  await release();
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getSnapshot(store)).toEqual(getSnapshot(await load(lisi)));
});

describe("a reminder appears although a queue is slow", () => {
  const getReminders = (store: AppStore) => getUnconfirmedSendingIds(store.getState());
  const remind = async () => {
    const colleague = await service.signInOnOtherDevice(lisi);
    const { id } = await colleague<Notice>("POST /notices", {
      channel_id: chat,
      name: "开例会",
      receivers: [{ range_type: "staff", range_id: fixedId("wangwu") }],
      next_at: Date.now() + 3_600_000,
    });
    await service.dev(`POST /notices/${id}/due`);
    return id;
  };

  test("if the conversation shows it already, and the connection breaks during the start", async () => {
    await service.dev("POST /reset", { seed: "small" });
    const id = await remind();
    // The event of the reminder is older than those that are read at the start.
    await wait(200);
    const store = await service.signIn(wangwu);
    await store.dispatch(loadNoticeByNoticeIds([id]));
    await setPageRule({ hold: "page", times: 1 });
    store.dispatch(init());
    await waitForPages(1);
    // Stands for a new connection, which would take longer than live events are held back.
    const place = { enterprise_id: "", channel_id: "", user_id: "" };
    store.dispatch(
      receiveEvent(parseUserDataToWSMsg({ type: "hello", update_at: tick(), data: {}, ...place })),
    );
    await setPageRule({ delay_ms: 150, times: 1 });
    const path = "/notices/sendings/*/unconfirmed/**";
    await service.dev("POST /rules", { path, delay_ms: 200, times: 1 });
    await release();
    await until(() => getReminders(store).length);
    await service.waitForResponses(store);
    store.dispatch(close());
  });

  test("if it was missed between two connections", async () => {
    await service.dev("POST /reset", { seed: "small" });
    const store = await service.signIn(wangwu);
    await service.follow(store);
    await setPageRule({ hold: "page" });
    await service.dev("DELETE /requests");
    await service.whileOffline(() => {});
    await waitForPages(1);
    await wait(200);
    await service.whileOffline(remind);
    await until(() => getReminders(store).length);
    await release();
    await service.waitForResponses(store);
    store.dispatch(close());
  });
});

test("after a sign-out during a catch-up, no reminders are requested", async () => {
  const store = await connect();
  await setPageRule({ hold: "page" });
  await service.whileOffline(() => {});
  await waitForPages(1);
  await store.dispatch(logout());
  store.dispatch(close());
  await service.dev("DELETE /requests");
  await release();
  await wait(200);
  expect(await service.dev("GET /requests?path=/notices/**")).toEqual([]);
});

test("an invitation withdrawn while the user was away does not appear", async () => {
  const store = await connect();
  await service.whileOffline(async () => {
    const admin = await service.signInOnOtherDevice("13800000007");
    const [enterprise] = await admin<EnterpriseInfo[]>("GET /enterprises");
    const path = `/enterprises/${enterprise!.id}/invites`;
    await admin(`POST ${path}`, [{ username: "王五", phone: wangwu }]);
    const [invite] = await admin<Invite[]>(`GET ${path}`);
    await admin(`DELETE ${path}`, [invite!.id]);
  });
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getFirstInvite(store.getState())).toBeNull();
});

test("a post recalled while its new channel loads stays recalled", async () => {
  const store = await connect();
  await service.dev("POST /rules", { path: "/enterprises/*/real/channels", method: "POST", hold: "page" });
  const { id } = await post(makeChannel("lilei"), "lilei", "说错了");
  await service.waitForRequests("/enterprises/*/real/channels");
  const colleague = await service.signInOnOtherDevice(lilei);
  await colleague(`PUT /posts/${id}/recall`);
  await wait(50);
  await release();
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getSnapshot(store)).toEqual(getSnapshot(await load()));
});

test("a user removed from an enterprise lands in another one and stays there", async () => {
  const store = await connect();
  let restarts = 0;
  const stop = AppEventBus.on("RESTART_APP", () => {
    restarts++;
    // The restart of the app connects again.
    store.dispatch(init());
  });
  await service.whileOffline(() => (staffOf(company, fixedId("wangwu"))!.delete_at = tick()));
  await until(() => restarts);
  expect(getCurrentEnterpriseId(store.getState())).toBe(fixedId("yuanshansheji"));
  await service.whileOffline(() => wait(50));
  await service.waitForResponses(store);
  expect(restarts).toBe(1);
  stop();
  store.dispatch(close());
});

test("a post whose response is late appears once after a lost connection", async () => {
  const store = await connect();
  await service.dev("POST /rules", { path: "/channels/*/posts", method: "POST", hold: "page" });
  store.dispatch(createPendingPosts(chat, { message: "在路上" }));
  const sending = store.dispatch(sendGroupPosts());
  await service.whileOffline(() => wait(50));
  await service.waitForResponses(store);
  await store.dispatch(getPostsBefore(chat, 0, 100));
  await release();
  await sending;
  store.dispatch(close());
  const { postsInChannel, groupPendingIds } = store.getState().entities.posts;
  expect(groupPendingIds).toEqual([]);
  expect(postsInChannel[chat]).toEqual((await load()).getState().entities.posts.postsInChannel[chat]);
});

test("a reader is counted once by a loaded page and a missed event", async () => {
  const store = await connect();
  const { id } = await post(chat, "wangwu", "请大家看一下");
  await store.dispatch(getPostsBefore(chat, 0, 30));
  await service.whileOffline(async () => {
    const colleague = await service.signInOnOtherDevice(lilei);
    await colleague(`POST /channels/${chat}/posts/read`, [id]);
    await store.dispatch(getPostsBefore(chat, 0, 30));
  });
  await service.waitForResponses(store);
  store.dispatch(close());
  const { unread_count } = getPost((await load()).getState(), id)!;
  expect(getPost(store.getState(), id)).toMatchObject({ unread_count });
});

test("an old response does not undo a missed event while a new conversation fails to load", async () => {
  const store = await connect();
  const colleague = fixedId("staff20");
  const [staffs, newChannels] = ["/enterprises/*/staffs/list", "/enterprises/*/real/channels"];
  await service.dev("POST /rules", { path: staffs, hold: "page" });
  await service.dev("POST /rules", { path: newChannels, method: "POST", delay_ms: 300, status: 503 });
  const loading = store.dispatch(loadStaffViewsIfNeed([colleague]));
  await service.waitForRequests(staffs);
  await service.whileOffline(async () => {
    const admin = await service.signInOnOtherDevice(wangwu);
    const { id } = staffOf(company, colleague)!;
    await admin(`PUT /enterprises/${company}/staffs/${id}/single`, { duty: "架构师" });
    await post(makeChannel("lisi"), "lisi", "第一条");
  });
  await service.waitForRequests(newChannels);
  await release();
  await loading;
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(store.getState().entities.staffs.profiles[company]![colleague]!.duty).toBe("架构师");
});

test("a missed event counts even if events of the same time or later arrived live", async () => {
  const store = await connect();
  const { channels: records, postedChannelIds } = store.getState().entities.channels;
  const [other_id, channel_id, otherTask, task] = postedChannelIds!.filter((id) => !records[id]!.pinned) as [
    Id,
    Id,
    Id,
    Id,
  ];
  const event_date = tick();
  const tell = (event: string, data: object, live: boolean) =>
    emit(event, { to: [fixedId("wangwu")], enterprise_id: company }, data, { live, event_date });
  tell("channel_pinned", { channel_id: other_id, pinned: true }, true);
  tell("channel_pinned", { channel_id, pinned: true }, false);
  tell("task_deleted", { task_ids: [otherTask] }, true);
  tell("task_deleted", { task_ids: [task] }, false);
  await service.waitForResponses(store);
  await service.whileOffline(() => {});
  await service.waitForResponses(store);
  store.dispatch(close());
  const { channels } = store.getState().entities;
  expect(channels.channels[channel_id]!.pinned).toBe(true);
  expect(channels.postedChannelIds).not.toContain(task);
});

test.each([
  ["is slow", { delay_ms: 400 }],
  ["fails", { status: 503, times: 6 }],
])("a missed event does not undo a later one that arrives while the queue %s", async (_, rule) => {
  const store = await connect();
  const channel_id = fixedId("websitemotion");
  const isPinned = () => getChannel(store.getState(), channel_id)!.pinned;
  const pin = (pinned: boolean) =>
    emit("channel_pinned", { to: [fixedId("wangwu")], enterprise_id: company }, { channel_id, pinned });
  await setPageRule(rule);
  await service.whileOffline(() => pin(false));
  await waitForPages(1);
  pin(true);
  await until(isPinned);
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(isPinned()).toBe(true);
});

test("an event that the service stores only after later ones is not missed", async () => {
  const store = await connect();
  const event_date = tick();
  await service.whileOffline(() => {});
  await until(() => getLastEventAt(store.getState()).queueAt > event_date);
  const target = { to: [fixedId("wangwu")], enterprise_id: company };
  const pinned = { channel_id: fixedId("websitemotion"), pinned: true };
  await service.whileOffline(() => emit("channel_pinned", target, pinned, { event_date, live: false }));
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getChannel(store.getState(), pinned.channel_id)!.pinned).toBe(true);
});

test.each([503, 429])("a post appears although its channel first fails to load (%i)", async (status) => {
  const store = await connect();
  const path = "/enterprises/*/real/channels";
  await service.dev("POST /rules", { path, method: "POST", status, times: 2 });
  await post(makeChannel("lilei"), "lilei", "在吗");
  await until(async () => (await service.waitForRequests(path)).length === 3);
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getSnapshot(store)).toEqual(getSnapshot(await load()));
});

test("repeated reconnections do not multiply the requests that the service cannot answer", async () => {
  const store = await connect();
  const path = "/enterprises/posts/summaries";
  await service.dev("POST /rules", { path, status: 503, times: 1000 });
  for (let i = 0; i < 10; i++) {
    await service.dev("DELETE /requests");
    await service.whileOffline(() => {});
    await service.waitForEvents(store);
  }
  store.dispatch(close());
  await service.dev("DELETE /rules");
  expect((await service.dev<unknown[]>(`GET /requests?path=${path}`)).length).toBeLessThan(5);
});

test.each([403, 503])(
  "a failed request for a new channel brings back no deleted one (%i)",
  async (status) => {
    const store = await connect();
    const colleague = await service.signInOnOtherDevice(lisi);
    const { id } = createTask({ enterprise_id: company, name: "要删的", creator_id: fixedId("lisi") });
    await colleague(`POST /channels/${id}/members`, [fixedId("wangwu")]);
    await service.waitForResponses(store);
    const path = "/enterprises/*/real/channels";
    await service.dev("DELETE /requests");
    await service.dev("POST /rules", { path, method: "POST", status });
    await service.whileOffline(async () => {
      await post(id, "lisi", "在吗");
      await post(makeChannel("lilei"), "lilei", "在吗");
    });
    await service.waitForRequests(path);
    await colleague(`DELETE /tasks/${id}`);
    await service.waitForRequests(path, 2);
    await service.waitForResponses(store);
    store.dispatch(close());
    expect(getSnapshot(store).list).toEqual(getSnapshot(await load()).list);
  },
);

test("a refused channel or a malformed event does not hold up the other missed events", async () => {
  const store = await connect();
  await service.dev("POST /rules", { path: "/enterprises/*/real/channels", method: "POST", status: 403 });
  await service.whileOffline(async () => {
    await post(makeChannel("lilei"), "lilei", "在吗");
    const target = { to: [fixedId("wangwu")], enterprise_id: company, channel_id: chat };
    for (let i = 0; i < 2; i++) emit("post_read_sync", target, { channel_id: chat, post_ids: null });
    emit("posted", target, null as never, { bare: true });
    // The service may write an empty map as a list.
    emit("nothing_of_note", target, { task: { id: chat, props: [] } });
    await post(chat, "lilei", "大家好");
  });
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getPostSummaryById(store.getState(), chat)!.last_post!.message).toBe("大家好");
});

test("no missed event is lost if the service begins each page after the requested time", async () => {
  const queue = Array.from({ length: 1200 }, (_, i) => ({ update_at: i + 1 }) as UserDataItem);
  const loadPage = async (from: number, size: number) =>
    queue.filter(({ update_at }) => update_at > from).slice(0, size);
  expect(await loadQueue(loadPage, -1, () => {})).toEqual(queue);
});

test("a null queue of missed events counts as empty", async () => {
  const store = await connect();
  await setPageRule({ body: null });
  await service.whileOffline(() => {});
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(await countPages()).toBe(1);
});

describe("an event that lowers a count is applied once", () => {
  beforeAll(() => {
    const change = changes<{ id: number }>(({ data }) => ({ actions: [receivedPostRead(chat, data.id)] }));
    Object.assign(handlerMap, { one_less: change });
  });

  const readers = 2000;
  let store: AppStore;
  let id: number;
  beforeEach(async () => {
    store = await connect();
    await post(chat, "wangwu", "请大家看一下");
    [{ id }] = (await store.dispatch(getPostsBefore(chat, 0, 1))).data as [Post];
    store.dispatch(updatePosts({ [id]: { unread_count: readers } }));
  });
  afterEach(() => store.dispatch(close()));

  const read = (count: number, event_date?: number) => {
    for (let i = 0; i < count; i++) {
      const target = { to: [fixedId("wangwu")], enterprise_id: company, channel_id: chat };
      emit("one_less", target, { id }, { event_date });
    }
  };
  const countRead = () => readers - getPost(store.getState(), id)!.unread_count!;

  // The queue also returns two earlier events once more.
  test.each([
    [497, 1],
    [498, 2],
    [500, 2],
    [600, 2],
  ])("%i missed events on %i pages", async (count, requests) => {
    await service.whileOffline(() => read(count));
    await waitForPages(requests);
    await service.waitForResponses(store);
    expect(countRead()).toBe(count);
    expect(await countPages()).toBe(requests);
  });

  test("600 missed events of one millisecond, and one later", async () => {
    await service.whileOffline(() => {
      read(600, tick());
      read(1);
    });
    await service.waitForResponses(store);
    expect(countRead()).toBe(601);
  });
});

test("each invitation is shown once, however its event arrives", async () => {
  const store = await connect();
  const shown: (Id | undefined)[] = [];
  const stop = AppEventBus.on("RECEIVED_QEL_INVITE", ({ invite }) => shown.push(invite?.invite_id));
  const invite = (invite_id: Id) =>
    emit("invite_deal", { to: [fixedId("wangwu")], enterprise_id: company }, { invite: { invite_id } });
  await setPageRule({ hold: "page" });
  await service.whileOffline(() => invite("missed"));
  await waitForPages(1);
  invite("live");
  await until(() => shown.length);
  await service.whileOffline(() => invite("missed later"));
  await release();
  await service.waitForResponses(store);
  stop();
  store.dispatch(close());
  expect(shown).toEqual(["live", "missed", "missed later"]);
});
