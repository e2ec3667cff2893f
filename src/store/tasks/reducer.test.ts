import type { MemberWorkHours, Task } from "@/records/tasks";

import type { Action } from "../action";
import {
  addedGoalValuesInTask,
  addedTaskWatch,
  deleteTaskWorkHoursIds,
  receivedGoalValuesInTask,
  receivedTaskWorkHoursIds,
  receivedTasks,
  removedGoalValuesInTaskByTimeAndTask,
  removedTaskWatch,
  updateTask,
  updateTaskWorkHoursIds,
} from "./actions";
import { reducer } from "./reducer";
import { checkoutEnterprise } from "../enterprise/actions";
import { deleteStaffByUserIds } from "../staffs/actions";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const task = (id: string, fields: Partial<Task> = {}) => ({ id, name: id, props: {}, ...fields }) as Task;

it("stores an update's extra fields in the task's props, but not its name", () => {
  const state = reduce(
    receivedTasks({ t: task("t", { props: { a: 1 } }) }),
    updateTask({ channel_id: "t", name: "new", goal: 5 }),
    updateTask({ channel_id: "unknown", name: "new" }),
  );
  expect(state.tasks).toMatchObject({ t: task("t", { name: "new", props: { a: 1, goal: 5 } }) });
});

it("ignores an older version of a task", () => {
  const at = (update_at: number, name: string) => receivedTasks({ t: task("t", { update_at, name }) });
  expect(reduce(at(2, "event"), at(1, "page")).tasks.t?.name).toBe("event");
  expect(reduce(at(2, "event"), at(2, "page")).tasks.t?.name).toBe("page");
});

it("removes leaving staff from the admins of their tasks", () => {
  const known = reduce(
    receivedTasks({ t: task("t", { admin_ids: ["a", "b"] }), other: task("other", { admin_ids: ["b"] }) }),
  );
  const state = reducer(known, deleteStaffByUserIds(["a"]));
  expect(state.tasks.t?.admin_ids).toEqual(["b"]);
  expect(state.tasks.other).toBe(known.tasks.other);
});

it("replaces goal values of the same day, and removes those before a given time", () => {
  const at = (day: number, hour: number) => new Date(2024, 4, day, hour).getTime();
  const known = reduce(
    receivedGoalValuesInTask({ t: { [at(1, 9)]: 0, [at(2, 9)]: 2, [at(2, 20)]: 3, [at(3, 9)]: 4 } }),
  );
  const state = reducer(known, addedGoalValuesInTask({ t: { [at(2, 15)]: 5 }, unloaded: { 1: 1 } }));
  expect(state.goalValuesInTask).toEqual({ t: { [at(1, 9)]: 0, [at(2, 15)]: 5, [at(3, 9)]: 4 } });

  expect(reducer(state, removedGoalValuesInTaskByTimeAndTask(at(1, 9), "t"))).toBe(state);
  expect(reducer(state, removedGoalValuesInTaskByTimeAndTask(at(2, 15), "t")).goalValuesInTask).toEqual({
    t: { [at(2, 15)]: 5, [at(3, 9)]: 4 },
  });
});

it("lists work hours only for loaded tasks, and resets them with the enterprise", () => {
  const row = (id: number) => ({ id, channel_id: "t" }) as MemberWorkHours;
  const state = reduce(
    receivedTaskWorkHoursIds("t", []),
    updateTaskWorkHoursIds("t", [row(1), row(2)]),
    updateTaskWorkHoursIds("unloaded", [row(3)]),
    deleteTaskWorkHoursIds("t", [row(1)]),
  );
  expect(state.taskWorkHoursIds).toEqual({ t: [2] });
  expect(state.workHours).toEqual({ 2: row(2), 3: row(3) });
  expect(reducer(state, checkoutEnterprise("e"))).toEqual(reducer(undefined, { type: "@@INIT" }));
});

it("adds a task watch before any are loaded, but removes none", () => {
  const watch = { id: 1, channel_id: "t" };
  const state = reduce(addedTaskWatch("My", watch), removedTaskWatch("Team", 1));
  expect(state.taskWatchesMap).toEqual({ My: { 1: watch } });
  expect(reducer(state, removedTaskWatch("My", 1)).taskWatchesMap).toEqual({ My: {} });
});
