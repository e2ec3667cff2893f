import { act, screen } from "@testing-library/react-native";

import { setAppState } from "@/actions/session/general";
import { Client1 } from "@/client/client1";
import { TaskTeamClient } from "@/client/routes/work";
import { showOperateResult } from "@/navigation/helpers";
import { RuntimeState } from "@/navigation/runtimeState";
import { makeStore, renderWithStore } from "@/testing/store";

import ResourceView from "./ResourceView";

jest.mock("@/navigation/helpers", () => ({ showOperateResult: jest.fn() }));
jest.mock("@/ui/tasks/CollaborationHeader", () => ({ CollaborationHeader: () => null }));
jest.mock("@/actions/organisation/staffs", () => ({ loadStaffViewsIfNeed: () => async () => ({}) }));

test("a failure is reported only if the user waits for the answer", async () => {
  jest.useFakeTimers();
  // One response can cause the next request.
  const waitForResponses = async () => {
    for (let i = 0; i < 3; i++) await act(() => jest.advanceTimersByTimeAsync(100));
  };
  RuntimeState.addNavigationComponentId("", {});
  const team = { id: 1, parent_id: 0, name: "团队", member_ids: ["u1"] };
  jest.spyOn(Client1, "loadTasksViewRange").mockResolvedValue({ subordinate: team } as never);
  const load = jest.spyOn(TaskTeamClient, "loadWorkHoursByUserIds").mockResolvedValue([]);
  const store = makeStore(setAppState(true));
  const returnToApp = async () => {
    act(() => void store.dispatch(setAppState(false)));
    act(() => void store.dispatch(setAppState(true)));
    await waitForResponses();
  };
  const { unmount } = renderWithStore(<ResourceView />, store);
  await waitForResponses();
  expect(screen.getByText("总资源")).toBeTruthy();

  load.mockClear().mockRejectedValue(new Error("offline"));
  await returnToApp();
  expect(load).toHaveBeenCalled();
  expect(showOperateResult).not.toHaveBeenCalled();
  unmount();

  renderWithStore(<ResourceView />, store);
  await waitForResponses();
  expect(showOperateResult).toHaveBeenCalledTimes(1);
  load.mockResolvedValue([]);
  await returnToApp();
  expect(screen.getByText("总资源")).toBeTruthy();
});
