import { act, renderHook } from "@testing-library/react-native";

import { loadChannelReportListInOverview, readReports } from "@/actions/work/reports";
import { close } from "@/realtime/socket";
import type { Task } from "@/records/tasks";
import { resetUnreadChannelReportIdsInOverview } from "@/store/channel_reports/actions";
import { getUnreadChannelReportIdsInOverview } from "@/store/channel_reports/selectors";
import { connectToEvents } from "@/testing/connectToEvents";
import { makeStoreWrapper } from "@/testing/store";

import { useOverviewReports } from "./useReports";
import { chats, enterprises, who } from "../../../../service/demo/people";
import { createReport } from "../../../../service/routes/progress";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

test("the unread reports stay complete when the user is added to tasks, even while they load", async () => {
  const service = await connectToEvents();
  const store = await service.signIn("13800000001");
  const colleague = await service.signInOnOtherDevice("13800000002");
  const write = (count: number) =>
    Array.from({ length: count }, () => createReport(chats.a, who.lisi, { content: "一切按计划进行" }).id);
  const joinTask = async () => {
    const { id } = await colleague<Task>("POST /tasks/create", { task: { name: "盘点" } });
    await colleague(`POST /channels/${id}/members`, [who.wangwu]);
    await service.waitForEvents(store);
  };
  const [oldest] = write(35);
  await service.follow(store);

  const path = `/enterprises/${enterprises.a}/reports/unread/0/before/30`;
  await service.dev("POST /rules", { path, hold: "first" });
  const { result, unmount } = renderHook(() => useOverviewReports("unread"), {
    wrapper: makeStoreWrapper(store),
  });
  const settle = () => act(() => service.waitForResponses(store));
  await act(async () => {
    await service.waitForRequests(path);
    await joinTask();
    await service.dev("POST /rules/first/release");
  });
  await settle();
  expect(result.current.pages.items).toHaveLength(30);

  const scroll = async () => {
    await act(async () => result.current.pages.more());
    await settle();
  };
  await scroll();
  // The oldest report stays in the list after it was read, below all those that are not loaded again yet.
  await act(async () => {
    result.current.keep!([oldest!]);
    await store.dispatch(readReports([oldest!]));
    write(35);
    await joinTask();
  });
  await settle();
  await scroll();
  await scroll();
  expect(result.current.pages.items).toHaveLength(70);
  unmount();

  const laterPage = store.dispatch(loadChannelReportListInOverview(oldest! + 5, "unread"));
  store.dispatch(resetUnreadChannelReportIdsInOverview());
  await laterPage;
  expect(getUnreadChannelReportIdsInOverview(store.getState())).toBeNull();
  store.dispatch(close());
  await service.close();
});
