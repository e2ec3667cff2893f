import { Client1 } from "@/client/client1";
import { NoticeClient, StepClient } from "@/client/routes/work";
import type { Result } from "@/common/result";
import { HOUR } from "@/constants/general";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { AppStore } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { connectToService } from "@/testing/connectToService";

import { makeNoticeCreator } from "./work/notices";
import { loadChannelReportList, makeReportCreator } from "./work/reports";
import { createStep } from "./work/steps";
import { fixedId } from "../../service/core/data";

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => {
  service = await connectToService();
  store = await service.signIn("13800000001");
});
afterAll(() => service.close());

const task = fixedId("welcome");

const notice = (receiverId = getCurrentUserId(store.getState())) => ({
  enterprise_id: getCurrentEnterpriseId(store.getState()),
  channel_id: task,
  name: "交月报",
  receivers: [{ range_type: "staff" as const, range_id: receiverId }],
  next_at: Date.now() + HOUR,
  repeat_rule: { type: "" as const },
  comment: "",
  version: 2 as const,
});
const report = {
  channel_id: task,
  content: "本周进展顺利",
  risk: "",
  risk_plan: "",
  for_help: "",
  mention_ids: [],
};

test.each([
  [
    "/notices",
    () => store.dispatch(makeNoticeCreator(task)(notice())),
    () => NoticeClient.getNoticesInChannel(task, 9),
  ],
  [
    // This reminder is for a colleague only, so the lists of the user's own reminders don't contain it.
    "/notices",
    () => store.dispatch(makeNoticeCreator(task)(notice(fixedId("lisi")))),
    async () =>
      (await Client1.getPostsBefore(task, 0, 1)).flatMap(({ type, props }) =>
        type === "custom_notice" ? { id: Number(props.id) } : [],
      ),
  ],
  [
    "/channels/*/reports",
    () => store.dispatch(makeReportCreator(task)(report)),
    () => Client1.loadChannelReportList(task, 0, 9),
  ],
  [
    "/channels/*/steps",
    // Phone numbers copied from a phone's contacts contain marks for the reading direction.
    () => store.dispatch(createStep(task, "订会议室 \u202d13800000002\u202c")),
    () => StepClient.getStepListAfter(task, 0, 9),
  ],
])("a record sent to %s is found when its response is lost", async (path, create, list) => {
  await service.dev("POST /rules", { method: "POST", path, hold: "lost", times: 1 });
  const { data } = await service.timeOutFirstRequest<Result<{ id: number }>>(path, create);
  const made: { id: number }[] = await list();
  expect(made.map(({ id }) => id)).toEqual([data?.id]);
});

test("an equal older record does not pass for the new one", async () => {
  const create = () => store.dispatch(makeReportCreator(task)(report));
  await create();
  await store.dispatch(loadChannelReportList(task, 0, 9));
  await service.dev("POST /rules", { method: "POST", path: "/channels/*/reports", drop: true });
  expect((await create()).error).toBeDefined();
});
