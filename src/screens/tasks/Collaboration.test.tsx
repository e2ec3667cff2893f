import "react-native-gesture-handler/jestSetup";
import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";

import { Client1 } from "@/client/client1";
import { TaskQueryClient, TaskWatchClient } from "@/client/routes/work";
import type { CollaborationEntrance, SavedFilter } from "@/records/tasks";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { deletedEntrances } from "@/store/entrances/actions";
import { updatedFilters } from "@/store/filters/actions";
import { getCurrentCriteriaKey } from "@/store/views/selectors";
import { makeStore, renderWithStore } from "@/testing/store";

import Collaboration from "./Collaboration";

const quick = (id: string, order: number) =>
  ({ id, name: `入口${id}`, data_meta_type: "", filter_id: `f-${id}`, order }) as CollaborationEntrance;
/** The service may also add the properties of condition groups to single conditions. */
const filter = (id: string, value: string) =>
  ({
    id,
    type: "Entrance",
    conditions: {
      type: "And",
      conditions: [{ type: "", conditions: null, field: "status", operator: "EQ", value }],
    },
  }) as unknown as SavedFilter;

test("the task tab opens the first entrance and follows its changes", async () => {
  const store = makeStore(checkoutEnterprise("e1"));
  const loadEntrances = jest.spyOn(Client1, "loadAllCollaborationEntrances");
  loadEntrances.mockRejectedValueOnce(new Error("no connection"));
  loadEntrances.mockResolvedValue([quick("b", 2), quick("a", 1)]);
  jest
    .spyOn(Client1, "loadAllFilters")
    .mockResolvedValue([filter("f-a", "Init"), filter("f-b", "InProgress")]);
  jest.spyOn(TaskWatchClient, "loadTaskWatches").mockReturnValue(new Promise(() => {}));
  const loadTasks = jest.spyOn(TaskQueryClient, "loadCriteriaTaskList").mockResolvedValue([]);
  const getRequestedFilters = () =>
    loadTasks.mock.calls.map(([, { conditions }]) => JSON.stringify(conditions));

  await renderWithStore(<Collaboration />, store);
  const retry = await screen.findByText("重试");
  await act(async () => fireEvent.press(retry));
  expect(await screen.findByText("入口a")).toBeTruthy();
  // The tasks are never requested without the filter, which is loaded later: that would return all tasks.
  await screen.findByText("暂无数据");
  expect(getRequestedFilters()).toEqual([expect.stringContaining("Init")]);

  // Receiving the same filter again changes nothing. A different filter triggers a new request.
  await act(async () => store.dispatch(updatedFilters([filter("f-a", "Init")])));
  expect(loadTasks).toHaveBeenCalledTimes(1);
  await act(async () => store.dispatch(updatedFilters([filter("f-a", "Finished")])));
  await waitFor(() => expect(getRequestedFilters().at(-1)).toContain("Finished"));
  // The service may send the empty list of a filter that lets all tasks pass as null.
  const all = { id: "f-a", conditions: { type: "Or", conditions: null as never } } as const;
  await act(async () => store.dispatch(updatedFilters([all])));
  await waitFor(() => expect(getRequestedFilters().at(-1)).toBe('{"type":"And","conditions":[]}'));

  await act(async () => store.dispatch(deletedEntrances(["a"])));
  expect(await screen.findByText("入口b")).toBeTruthy();
  expect(getCurrentCriteriaKey(store.getState())).toBe("b");

  // Another company has entrances of its own.
  loadEntrances.mockResolvedValue([quick("c", 1)]);
  await act(async () => store.dispatch(checkoutEnterprise("e2")));
  expect(await screen.findByText("入口c")).toBeTruthy();
  expect(loadEntrances).toHaveBeenLastCalledWith("e2");
});
