import { getPostsBefore } from "@/actions/messaging/postPages";
import { checkoutEnterprise } from "@/actions/organisation/enterprises";
import {
  loadFinishedSendingsInChannel,
  loadNoticeByNoticeIds,
  loadNoticesInChannel,
  loadSendingSummary,
  loadUnconfirmedSendingNotices,
  respondNotice,
} from "@/actions/work/notices";
import { Client1 } from "@/client/client1";
import { HOUR } from "@/constants/general";
import type { Notice } from "@/records/notices";
import type { User } from "@/records/organisation";
import type { Task } from "@/records/tasks";
import { checkoutEnterprise as checkout } from "@/store/enterprise/actions";
import { receivedNoticeIdsInChannel, receivedNotices } from "@/store/notices/actions";
import { getNoticeDisplayTime, isUnconfirmedNoticeSending } from "@/store/notices/noticeRecords";
import {
  getFinishedSendingsInChannel,
  getRunningSendingsInChannel,
  getUnconfirmedCountBySendingId,
  getUnconfirmedSendingIds,
} from "@/store/notices/selectors";
import type { AppStore } from "@/store/types";
import { connectToEvents } from "@/testing/connectToEvents";
import { makeStore } from "@/testing/makeStore";
import { makeNotice } from "@/testing/records";

import { fixedId } from "../../../service/core/data";
import type { WebsocketMessage } from "../eventFamily";
import { handleEvent } from "../handlerMap";
import { close } from "../socket";

// Shortens the delays of the connection and of the catch-up.
jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

const [wangwu, lisi] = ["13800000001", "13800000002"];
const chat = fixedId("shilikejichat");

let service: Awaited<ReturnType<typeof connectToEvents>>;
beforeAll(async () => {
  service = await connectToEvents();
});
afterAll(() => service.close());
beforeEach(() => service.dev("POST /reset", { seed: "small" }));

async function load() {
  const store = await service.signIn(wangwu);
  await store.dispatch(loadUnconfirmedSendingNotices(0, 50));
  await store.dispatch(loadNoticesInChannel(chat, 50));
  const { data: finished = [] } = await store.dispatch(loadFinishedSendingsInChannel(chat, 50));
  await store.dispatch(loadNoticeByNoticeIds(finished.map(({ notice_id }) => notice_id)));
  return store;
}

/** What the lists and the pop-up show. */
function getSnapshot({ getState }: AppStore) {
  const running = getRunningSendingsInChannel(getState(), chat)!.map(({ notice, sending }) => [
    notice.name,
    getNoticeDisplayTime(notice, sending),
    !!sending && isUnconfirmedNoticeSending(sending.status),
  ]);
  const finished = getFinishedSendingsInChannel(getState(), chat)!.map(({ sending }) => sending!.id);
  return { running, finished, waiting: getUnconfirmedSendingIds(getState()) };
}

const daily = { type: "day", hour: [9], minute: [0] };
let hours = 1;
const body = (name: string, people: string[], repeat_rule: object = daily) => ({
  channel_id: chat,
  name,
  receivers: people.map((id) => ({ range_type: "staff", range_id: fixedId(id) })),
  next_at: Date.now() + hours++ * HOUR,
  repeat_rule,
});

async function prepare() {
  const colleague = await service.signInOnOtherDevice(lisi);
  const create = async (name: string, people = ["wangwu", "lisi"], rule?: object) =>
    (await colleague<Notice>("POST /notices", body(name, people, rule))).id;
  return {
    changed: await create("改时间"),
    left: await create("不再提醒我"),
    joined: await create("也提醒我", ["lisi"]),
    closed: await create("关闭"),
    deleted: await create("删除"),
    deletedWaiting: await create("到期后删除"),
    once: await create("一次", undefined, { type: "" }),
    again: await create("处理后改天再来", undefined, { type: "" }),
    moved: await create("到期后改天，再处理", undefined, { type: "" }),
    answered: await create("每天"),
    delayed: await create("稍后"),
    deletedDelayed: await create("稍后，又删除"),
    waiting: await create("未处理"),
  };
}

async function changeReminders(ids: Awaited<ReturnType<typeof prepare>>) {
  const [desktop, colleague] = [
    await service.signInOnOtherDevice(wangwu),
    await service.signInOnOtherDevice(lisi),
  ];
  await colleague("POST /notices", body("新的", ["wangwu"]));
  await colleague("POST /notices", body("别人的", ["lisi"]));
  await colleague(`PUT /notices/${ids.changed}`, body("改了时间", ["wangwu", "lisi"]));
  await colleague(`PUT /notices/${ids.left}`, body("不再提醒我", ["lisi"]));
  await colleague(`PUT /notices/${ids.joined}`, body("也提醒我", ["lisi", "wangwu"]));
  await colleague(`PUT /notices/${ids.closed}/Finished`);
  await colleague(`PUT /notices/${ids.closed}`, body("关闭后又改了", ["wangwu"]));
  await colleague(`DELETE /notices/${ids.deleted}`);

  const makeDue = async (id: number) => {
    await service.dev(`POST /notices/${id}/due`);
    const [notice] = await desktop<[Notice]>("POST /notices/list", [id]);
    return notice.notice_sending!.id;
  };
  await desktop(`PUT /notices/sendings/${await makeDue(ids.once)}/confirmed`);
  await desktop(`PUT /notices/sendings/${await makeDue(ids.again)}/confirmed`);
  await colleague(`PUT /notices/${ids.again}`, body("改天再来", ["wangwu", "lisi"], { type: "" }));
  const moved = await makeDue(ids.moved);
  await colleague(`PUT /notices/${ids.moved}`, body("改天", ["wangwu", "lisi"], { type: "" }));
  await desktop(`PUT /notices/sendings/${moved}/confirmed`);
  await makeDue(ids.answered);
  await desktop(`PUT /notices/sendings/${await makeDue(ids.answered)}/ignored`);
  await desktop(`PUT /notices/sendings/${await makeDue(ids.delayed)}/delay/15`);
  await desktop(`PUT /notices/sendings/${await makeDue(ids.deletedDelayed)}/delay/15`);
  await colleague(`DELETE /notices/${ids.deletedDelayed}`);
  await makeDue(ids.deletedWaiting);
  await colleague(`DELETE /notices/${ids.deletedWaiting}`);
  await makeDue(ids.waiting);
}

test.each(["live", "missed"])("notices after %s events equal a fresh load", async (way) => {
  const ids = await prepare();
  const store = await load();
  await service.follow(store);
  if (way === "live") await changeReminders(ids);
  else await service.whileOffline(() => changeReminders(ids));
  await service.waitForResponses(store);
  store.dispatch(close());

  const seen = getSnapshot(store);
  expect(seen.waiting).toHaveLength(3);
  expect(seen).toEqual(getSnapshot(await load()));
});

test.each([
  "while the user stays in the other one",
  "/enterprises/*/queue/**",
  "/notices/sendings/*/unconfirmed/**",
])("a reminder of another enterprise that was due offline pops up (%s)", async (heldPath) => {
  await service.dev("POST /reset", { seed: "demo" });
  const { waiting } = await prepare();
  const store = await load();
  await store.dispatch(checkoutEnterprise(fixedId("yuanshansheji")));
  await service.follow(store);
  await service.waitForResponses(store);
  const known = getUnconfirmedSendingIds(store.getState()).length;
  const enters = heldPath.startsWith("/");
  if (enters) await service.dev("POST /rules", { path: heldPath, method: "GET", hold: "page" });
  await service.dev("DELETE /requests");
  await service.whileOffline(() => service.dev(`POST /notices/${waiting}/due`));
  if (enters) {
    // The user enters the reminder's enterprise during the request, and opens the chat that shows it.
    await service.waitForRequests(heldPath);
    await store.dispatch(checkoutEnterprise(fixedId("shilikeji")));
    await store.dispatch(getPostsBefore(chat, 0, 30));
    await service.dev("POST /rules/page/release");
  }
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getUnconfirmedSendingIds(store.getState())).toHaveLength(known + 1);
});

/** Lets a reminder fall due while the user is online. Returns the id of the user's sending. */
async function receiveReminder() {
  const { waiting } = await prepare();
  const store = await load();
  await service.follow(store);
  await service.dev(`POST /notices/${waiting}/due`);
  await service.waitForResponses(store);
  const [id] = getUnconfirmedSendingIds(store.getState()) as [number];
  return { waiting, store, id };
}

test("a reminder of another enterprise that was answered elsewhere during a lost connection is withdrawn", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  const { store, id } = await receiveReminder();
  await store.dispatch(checkoutEnterprise(fixedId("yuanshansheji")));
  expect(getUnconfirmedSendingIds(store.getState())).toContain(id);
  const desktop = await service.signInOnOtherDevice(wangwu);
  await service.whileOffline(() => desktop(`PUT /notices/sendings/${id}/confirmed`));
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getUnconfirmedSendingIds(store.getState())).not.toContain(id);
});

test("a reminder that the user can't read for a while still waits afterwards", async () => {
  const colleague = await service.signInOnOtherDevice(lisi);
  const task = { name: "任务", admin_ids: [fixedId("lisi")] };
  const { id: channel_id } = await colleague<Task>("POST /tasks/create", { task, parent_ids: [] });
  const values = (people: string[]) => ({ ...body("提醒", people), channel_id });
  const store = await load();
  await service.follow(store);
  const ids: number[] = [];
  for (let count = 0; count < 3; count++) {
    ids.push((await colleague<Notice>("POST /notices", values(["wangwu"]))).id);
    await service.dev(`POST /notices/${ids[count]}/due`);
  }
  await service.waitForResponses(store);
  for (const person of ["lisi", "wangwu"]) {
    await colleague(`PUT /notices/${ids[0]}`, values([person]));
    await service.waitForResponses(store);
    await store.dispatch(loadUnconfirmedSendingNotices(0, 2, true));
  }
  store.dispatch(close());
  expect(getUnconfirmedSendingIds(store.getState())).toHaveLength(3);
});

/** Returns the colleague's sending of a reminder that is due, and a function that confirms it. */
async function openAsColleague(reminderId: number) {
  const colleague = await service.signInOnOtherDevice(lisi);
  const [notice] = await colleague<[Notice]>("POST /notices/list", [reminderId]);
  const sending = notice.notice_sending!;
  return { sending, confirm: () => colleague(`PUT /notices/sendings/${sending.id}/confirmed`) };
}

test("a reminder whose answer was refused does not return with the next connection", async () => {
  const { store, id } = await receiveReminder();
  await service.dev("POST /rules", { method: "PUT", path: "/notices/sendings/**", status: 403 });
  await store.dispatch(respondNotice(id, "confirmed"));
  await service.whileOffline(() => {});
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getUnconfirmedSendingIds(store.getState())).toEqual([]);
});

test.each(["live", "missed", "loaded"])("another receiver's answer counts once (%s)", async (way) => {
  const { waiting, store, id } = await receiveReminder();
  await store.dispatch(loadSendingSummary([id]));

  const { confirm } = await openAsColleague(waiting);
  if (way === "live") await confirm();
  else
    await service.whileOffline(async () => {
      await confirm();
      if (way === "loaded") await store.dispatch(loadSendingSummary([id]));
    });
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getUnconfirmedCountBySendingId(store.getState(), id)).toBe(1);
  expect(getUnconfirmedSendingIds(store.getState())).toEqual([id]);
});

test.each(["for the first time", "again"])("an answer while the number is loaded %s counts", async (time) => {
  const { waiting, store, id } = await receiveReminder();
  if (time === "again") await store.dispatch(loadSendingSummary([id]));
  const { confirm } = await openAsColleague(waiting);
  const path = "/notices/sendings/summaries";
  await service.dev("DELETE /requests");
  await service.dev("POST /rules", { path, method: "POST", hold: "page" });
  const loaded = store.dispatch(loadSendingSummary([id]));
  await service.waitForRequests(path);
  await confirm();
  await service.waitForEvents(store);
  await service.dev("POST /rules/page/release");
  await loaded;
  store.dispatch(close());
  expect(getUnconfirmedCountBySendingId(store.getState(), id)).toBe(1);
});

test.each(["included", "failed", "live"])("an answer during a slow start counts once (%s)", async (way) => {
  const { waiting } = await prepare();
  await service.dev(`POST /notices/${waiting}/due`);
  const { sending, confirm } = await openAsColleague(waiting);
  if (way !== "live") await confirm();
  const store = await load();
  const [id] = getUnconfirmedSendingIds(store.getState()) as [number];
  await store.dispatch(loadSendingSummary([id]));
  const rule = { path: "/enterprises/*/queue/**", method: "GET" };
  // Each of the two queues is read six times before the catch-up fails.
  if (way === "failed") await service.dev("POST /rules", { ...rule, status: 500, times: 12 });
  if (way === "live") await service.dev("POST /rules", { ...rule, delay_ms: 300, times: 2 });
  jest.spyOn(Client1, "loadSystemTimestamp").mockResolvedValueOnce(sending.notice_at - 1000);
  await service.follow(store);
  if (way === "live") await confirm();
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getUnconfirmedCountBySendingId(store.getState(), id)).toBe(1);
});

test("a changed reminder stays in the list if the event lacks the receivers", async () => {
  const { dispatch, getState } = makeStore(
    { type: "RECEIVED_ME", data: { id: "u1" } as User },
    checkout("e1"),
    receivedNotices([makeNotice({ user_ids: ["u1"], next_at: 2 })]),
    receivedNoticeIdsInChannel("c1", [1]),
  );
  const { user_ids: _, ...notice } = makeNotice({ name: "改了名字", next_at: 2 });
  const message = { event: "notice_updated", data: { enterprise_id: "e1", notice } };
  await dispatch(handleEvent(message as WebsocketMessage));
  expect(getRunningSendingsInChannel(getState(), "c1")).toMatchObject([{ notice: { name: "改了名字" } }]);
});
