import { act, screen } from "@testing-library/react-native";

import { TaskQueryClient } from "@/client/routes/work";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { receivedTaskPaths } from "@/store/tasks/actions";
import { makeStore, renderWithStore } from "@/testing/store";

import { TaskParentRow } from "./TaskParentRow";

jest.useFakeTimers();

test("a parent that no known way leads over is named by the service, also when its first answer is lost", async () => {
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
