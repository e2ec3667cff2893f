import { act, screen } from "@testing-library/react-native";

import { Client1 } from "@/client/client1";
import { StaffClient } from "@/client/routes/organisation";
import { alert } from "@/navigation/alert";
import type { ChannelReport } from "@/records/tasks";
import { makeStore, renderWithStore } from "@/testing/store";

import Reports from "./Reports";

jest.mock("@/navigation/alert");

const makeReports = (count: number) =>
  Array.from({ length: count }, (_, i) => {
    const id = count - i;
    return {
      id,
      channel_id: "c",
      user_id: "u",
      content: `进展${id}`,
      update_at: id,
      read: true,
    } as ChannelReport;
  });

/** Returns the cursors of the requests. */
const getCursors = () => load.mock.calls.map(([, before]) => before);
const load = jest.spyOn(Client1, "loadChannelReportList");
const answer = (reports: ChannelReport[]) =>
  load.mockImplementation(async (_, before, count) =>
    reports.filter(({ id }) => !before || id < before).slice(0, count),
  );
const open = (store = makeStore()) => {
  load.mockClear();
  return renderWithStore(<Reports componentId="reports" channelId="c" />, store);
};

const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("reports are loaded once, but an empty list again at every opening", async () => {
  jest.spyOn(StaffClient, "loadStaffViews").mockResolvedValue([]);
  for (const [count, first, second] of [
    [7, [0, 3], []],
    [0, [0], [0]],
  ] as const) {
    answer(makeReports(count));
    const store = makeStore();
    for (const cursors of [first, second]) {
      const view = open(store);
      await wait(500);
      expect(getCursors()).toEqual(cursors);
      expect(screen.getByText(count ? "进展1" : "暂无进展汇报")).toBeTruthy();
      view.unmount();
    }
  }
});

test("a repeated failure is reported only once", async () => {
  load.mockRejectedValue(new Error("no connection"));
  open();
  await wait(20_000);
  expect(getCursors()).toEqual([0, 0, 0, 0]);
  expect(jest.mocked(alert).mock.calls).toEqual([["请稍后重试"]]);
});
