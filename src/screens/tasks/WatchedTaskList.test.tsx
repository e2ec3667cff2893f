import { act, screen } from "@testing-library/react-native";

import type { Task } from "@/records/tasks";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { receivedTasks, receivedTaskWatches } from "@/store/tasks/actions";
import { fireLayoutEvents } from "@/testing/fireLayoutEvents";
import { makeStore, renderWithStore } from "@/testing/store";

import { WatchedTaskList } from "./WatchedTaskList";

jest.mock("@/platform/swipeable", () => ({ Swipeable: ({ children }: { children: unknown }) => children }));

test("the watched tasks are listed, also without a company, but not those of other companies", async () => {
  const makeTask = (id: string, enterprise_id?: string | null) =>
    ({ id, name: `任务${id}`, enterprise_id }) as Task;
  const tasks = { a: makeTask("a", "e1"), b: makeTask("b", "e2"), c: makeTask("c"), d: makeTask("d", null) };
  const watches = Object.keys(tasks).map((channel_id, id) => ({ id, channel_id }));
  const store = makeStore(checkoutEnterprise("e1"), receivedTasks(tasks), receivedTaskWatches("My", watches));
  await renderWithStore(<WatchedTaskList />, store);
  await fireLayoutEvents({ act, screen });
  expect((await screen.findAllByText(/^任务/)).map(({ props }) => props.children)).toEqual([
    "任务d",
    "任务c",
    "任务a",
  ]);
});
