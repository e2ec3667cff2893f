import { makeStore } from "@/testing/makeStore";
import { makeTask } from "@/testing/records";

import { receivedTaskList } from "./actions";
import { getAllTasksMemberIds } from "./members";
import { getTasksAndNotInByIds } from "./selectors";

const tasks = [
  makeTask({ id: "a", creator_id: "u1", admin_ids: ["u2"] }),
  makeTask({ id: "b", creator_id: "u3", admin_ids: ["u2", "u1"] }),
];
const state = makeStore(receivedTaskList(tasks)).getState();

test("stored tasks are separated from missing ones", () => {
  expect(getTasksAndNotInByIds(state, ["x", "b", "y", "a"])).toEqual({
    tasks: [tasks[1], tasks[0]],
    taskIdsNotInStore: ["x", "y"],
  });
  expect(getTasksAndNotInByIds(state, [])).toEqual({ tasks: [], taskIdsNotInStore: [] });
  expect(getTasksAndNotInByIds(state, null)).toBeNull();
});

test("members of several tasks are listed once", () => {
  expect(getAllTasksMemberIds(state, ["b", "x", "a"])).toEqual(["u2", "u1", "u3"]);
  expect(getAllTasksMemberIds(state, undefined)).toEqual([]);
});
