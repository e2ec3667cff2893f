/** @jest-environment node */
import { Client1 } from "@/client/client1";
import { post } from "@/client/requests";
import { getUnconfirmedSendingIds } from "@/store/notices/selectors";
import type { AppStore } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import { delayNotice, loadUnconfirmedSendingNotices, respondNotice } from "./notices";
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
])("%s that has arrived counts, though nothing came back", async (_, answer) => {
  const id = await receiveNotice();
  const rule = { method: "PUT", path: "/notices/sendings/**" };
  await service.dev("POST /rules", { ...rule, drop: true });
  expect((await store.dispatch(answer(id))).error).toBeDefined();

  await service.dev("POST /rules", { ...rule, hold: "lost" });
  Client1.setRequestTimeout(200);
  expect((await store.dispatch(answer(id))).error).toBeUndefined();
  Client1.setRequestTimeout(30_000);
  await service.dev("POST /rules/lost/release");
});
