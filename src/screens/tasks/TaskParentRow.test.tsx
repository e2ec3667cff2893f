import { act, fireEvent, screen } from "@testing-library/react-native";

import { TaskClient, TaskQueryClient } from "@/client/routes/work";
import { UserTypes } from "@/constants/actionTypes";
import { askFor } from "@/navigation/askFor";
import type { User } from "@/records/organisation";
import type { Task } from "@/records/tasks";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { receivedTaskList, receivedTaskPaths } from "@/store/tasks/actions";
import { makeTask } from "@/testing/records";
import { makeStore, renderWithStore } from "@/testing/store";

import { TaskParentRow } from "./TaskParentRow";

jest.mock("@/navigation/askFor");
jest.useFakeTimers();

test("a parent outside the known paths is loaded from the service, even after a failed request", async () => {
  jest
    .spyOn(TaskQueryClient, "loadTaskParents")
    .mockRejectedValueOnce(new Error("offline"))
    .mockResolvedValue([{ id: "p", name: "官网" }] as never);
  renderWithStore(
    <TaskParentRow taskId="a" />,
    makeStore(checkoutEnterprise("e"), receivedTaskPaths({ a: [] })),
  );
  await act(() => jest.advanceTimersByTimeAsync(5000));
  expect(screen.getByText("官网")).toBeTruthy();
});

test("a task moved by a colleague during the choice is removed from its current parent", async () => {
  const sendRequest = jest.fn().mockResolvedValue({ status: "OK" });
  jest.spyOn(TaskClient, "addParentTasks").mockImplementation(sendRequest);
  jest.spyOn(TaskClient, "removeParentTasks").mockImplementation(sendRequest);
  // The event about the move has not arrived yet.
  jest.spyOn(TaskQueryClient, "loadTaskPath").mockResolvedValue({ tasks: {}, paths: { a: [["now"]] } });
  const makeNamedTask = (id: string) => makeTask({ id, name: id });
  const [before, now, next] = [makeNamedTask("before"), makeNamedTask("now"), makeNamedTask("next")];
  const store = makeStore(
    checkoutEnterprise("e"),
    receivedTaskList([makeTask({ id: "a", creator_id: "me" }), before, now, next]),
    receivedTaskPaths({ a: [["before"]] }),
    { type: UserTypes.RECEIVED_ME, data: { id: "me" } as User },
  );
  renderWithStore(<TaskParentRow taskId="a" />, store);
  const choose = async (chosen: Task) => {
    let answer = (_: Task[]) => {};
    jest.mocked(askFor).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    await act(async () => void fireEvent.press(screen.getByText("before")));
    await act(async () => answer([chosen]));
  };
  await choose(next);
  expect(sendRequest.mock.calls).toEqual([
    ["a", ["next"], undefined],
    ["a", ["now"]],
  ]);
  sendRequest.mockClear();
  await act(async () => void store.dispatch(receivedTaskPaths({ a: [["before"]] })));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  await choose(now);
  expect(sendRequest).not.toHaveBeenCalled();

  // A second move before the first one has finished would leave the task under two parents.
  let resolveRequest = (_: unknown) => {};
  sendRequest.mockReturnValueOnce(new Promise((resolve) => (resolveRequest = resolve)));
  await act(async () => void store.dispatch(receivedTaskPaths({ a: [["before"]] })));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  await choose(next);
  expect(screen.queryByText("now")).toBeNull();
  await act(async () => resolveRequest({ status: "OK" }));
  expect(screen.getByText("now")).toBeTruthy();
});
