import { post } from "@/client/requests";
import { NoticeClient } from "@/client/routes/work";
import type { Notice, NoticeSendingItem } from "@/records/notices";
import {
  getFinishedSendingsInEnterprise,
  getRunningSendingsInEnterprise,
  getUnconfirmedSendingIds,
} from "@/store/notices/selectors";
import type { AppStore } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import {
  asyncUnconfirmedSendingNotices,
  delayNotice,
  loadFinishedSendingsInEnterprise,
  loadNoticesInEnterprise,
  loadUnconfirmedSendingNotices,
  respondNotice,
} from "./notices";
import { fixedId } from "../../../service/core/data";

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;
beforeAll(async () => {
  service = await connectToService();
  store = await service.signIn("13800000001");
});
afterAll(() => service.close());

async function receiveNotice() {
  const receivers = [{ range_type: "staff", range_id: fixedId("wangwu") }];
  const when = { next_at: Date.now() + 60_000, repeat_rule: { type: "" } };
  const channel_id = fixedId("shilikejichat");
  const { id } = await post<{ id: number }>("/notices", { name: "例会", channel_id, receivers, ...when });
  await service.dev(`POST /notices/${id}/due`);
  await store.dispatch(loadUnconfirmedSendingNotices(0, 50));
  return Math.max(...getUnconfirmedSendingIds(store.getState()));
}

test.each([
  ["an answer", (id: number) => respondNotice(id, "confirmed")],
  ["a delay", (id: number) => delayNotice(id, 5)],
])("%s that reached the service counts although its response is lost", async (_, answer) => {
  const id = await receiveNotice();
  const rule = { method: "PUT", path: "/notices/sendings/**" };
  await service.dev("POST /rules", { ...rule, drop: true });
  expect((await store.dispatch(answer(id))).error).toBeDefined();

  await service.dev("POST /rules", { ...rule, hold: "lost" });
  const { error } = await service.timeOutFirstRequest(rule.path, () => store.dispatch(answer(id)));
  expect(error).toBeUndefined();
  await service.dev("POST /rules/lost/release");
});

test("enterprise notices and finished sendings are sorted latest first", async () => {
  const sending = (id: number, notice_at: number): NoticeSendingItem => ({
    id,
    notice_id: id % 10,
    user_id: "u",
    notice_at,
    status: "Confirmed",
    version: 1,
  });
  const notices = [1, 2].map((id) => ({ id, next_at: id, user_ids: ["u"] }) as Notice);
  const [ask, askFinished] = [
    jest.spyOn(NoticeClient, "getNoticesInEnterprise").mockResolvedValueOnce(notices),
    jest.spyOn(NoticeClient, "getFinishedSendingsInEnterprise"),
  ];
  askFinished.mockResolvedValueOnce([sending(11, 1)]).mockResolvedValueOnce([sending(12, 5)]);
  await store.dispatch(loadNoticesInEnterprise("e", 2, 7));
  await store.dispatch(loadFinishedSendingsInEnterprise("e", 1));
  await store.dispatch(loadFinishedSendingsInEnterprise("e", 1, 11));

  expect([ask.mock.lastCall, askFinished.mock.lastCall]).toEqual([
    ["e", 2, 7],
    ["e", 1, 11],
  ]);
  const state = store.getState();
  expect(getRunningSendingsInEnterprise(state)?.map(({ notice }) => notice.id)).toEqual([2, 1]);
  expect(getFinishedSendingsInEnterprise(state)?.map((row) => row.sending?.id)).toEqual([12, 11]);
});

test("unconfirmed sendings load page by page until a page fails", async () => {
  const page = (...ids: number[]) => ids.map((id) => ({ id, notice_sending: { id: 10 * id } }) as Notice);
  const ask = jest.spyOn(NoticeClient, "synchronousRunningSendingNotice");
  const ids = async () => (await asyncUnconfirmedSendingNotices(0, 2)).map(({ id }) => id);

  ask.mockResolvedValueOnce(page(1, 2)).mockResolvedValueOnce(page(3));
  expect(await ids()).toEqual([1, 2, 3]);
  expect(ask.mock.calls).toEqual([
    [0, 2],
    [20, 2],
  ]);
  ask.mockResolvedValueOnce(page(1, 2)).mockRejectedValueOnce(new Error("offline"));
  expect(await ids()).toEqual([1, 2]);
  ask.mockRestore();
});
