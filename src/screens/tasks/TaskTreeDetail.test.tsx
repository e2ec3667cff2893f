import { act, screen } from "@testing-library/react-native";

import { Client1 } from "@/client/client1";
import { TaskQueryClient } from "@/client/routes/work";
import { GeneralTypes, TaskTypes } from "@/constants/actionTypes";
import { alert } from "@/navigation/alert";
import { RuntimeState } from "@/navigation/runtimeState";
import type { Task } from "@/records/tasks";
import { receivedChannelRelations } from "@/store/channels/actions";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { receivedTasks } from "@/store/tasks/actions";
import { makeStore, renderWithStore } from "@/testing/store";

import TaskTreeDetail from "./TaskTreeDetail";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.mock("@/platform/swipeable", () => ({ Swipeable: ({ children }: { children: unknown }) => children }));

// These requests stay in flight, because the store already has the data.
jest.spyOn(Client1, "loadAllFilters").mockReturnValue(new Promise(() => {}));
jest.spyOn(TaskQueryClient, "loadTaskTree").mockReturnValue(new Promise(() => {}));

const project = { id: "p", name: "官网", leaf: false, admin_ids: [] } as unknown as Task;

test("the deletion of an open task is reported once, a company switch is not", async () => {
  const open = async () => {
    const store = makeStore(
      { type: GeneralTypes.RECEIVED_APP_STATE, data: true },
      checkoutEnterprise("e1"),
      receivedTasks({ p: project }),
      receivedChannelRelations({ p: [] }),
    );
    RuntimeState.navigationComponentIdStack = ["tree"];
    await renderWithStore(<TaskTreeDetail componentId="tree" taskId="p" />, store);
    expect(screen.getByText("官网")).toBeTruthy();
    return store;
  };
  const switched = await open();
  await act(async () => switched.dispatch(checkoutEnterprise("e2")));
  expect(alert).not.toHaveBeenCalled();
  await screen.unmount();

  const store = await open();
  await act(async () => store.dispatch({ type: TaskTypes.REMOVE_TASK, channelId: "p" }));
  expect(alert).toHaveBeenCalledTimes(1);
});
