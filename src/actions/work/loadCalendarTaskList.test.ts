import { TaskQueryClient } from "@/client/routes/work";
import { getCalendarCriteriaListKey } from "@/store/tasks/lists/taskLists";
import { getCriteriaTaskList } from "@/store/tasks/selectors";
import { makeTask } from "@/testing/records";
import { makeStore } from "@/testing/store";

import { loadCalendarTaskList } from "./taskListPages";

const makeTasks = (name: string, count: number) =>
  Array.from({ length: count }, (_, i) => makeTask({ id: `${name}${i}` }));

test.each([
  ["tasks leave it", (tasks: unknown[]) => tasks.splice(0, 5)],
  ["a page of new tasks is added", (tasks: unknown[]) => tasks.unshift(...makeTasks("new", 19))],
])("a month is loaded completely although %s meanwhile", async (_, change) => {
  const tasks = makeTasks("old", 50);
  let requests = 0;
  jest.spyOn(TaskQueryClient, "loadCriteriaTaskList").mockImplementation(async (_enterprise, body) => {
    if (++requests > 20) throw new Error("too many requests");
    const { start = 0, count = 0 } = body as { start?: number; count?: number };
    const page = tasks.slice(start, start + count);
    if (requests === 1) change(tasks);
    return page;
  });
  const store = makeStore();
  const month = Date.now();
  await store.dispatch(loadCalendarTaskList(month));
  const list = getCriteriaTaskList(store.getState(), getCalendarCriteriaListKey(month, "month"));
  expect(list?.ids).toEqual(expect.arrayContaining(tasks.map(({ id }) => id)));
});
