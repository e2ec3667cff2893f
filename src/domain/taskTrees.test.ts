import type { Task } from "@/records/tasks";

import { constructCompletedChannelTree, decomposeKey, handleTaskTrees } from "./taskTrees";

const task = (id: string, leaf = false) => ({ id, leaf }) as Task;
const tasks = { top: task("top"), a: task("a"), b: task("b", true) };

test.each([
  ["whole", { top: ["a", "b"], a: ["b"], b: [] }, true],
  ["children of one never loaded", { top: ["a", "b"], a: ["b"] }, false],
  ["a record missing", { top: ["a", "x"], a: ["b"], b: [], x: [] }, false],
  ["none below one that has children", { top: ["a"], a: [], b: [] }, false],
  ["closing a circle", { top: ["a", "b"], a: ["top", "b"], b: [] }, true],
])("a tree counts when all of it is there: %s", (_, relations, isWhole) => {
  const b = { ...tasks.b, children: [] };
  const whole = { ...tasks.top, children: [{ ...tasks.a, children: [b] }, b] };
  expect(constructCompletedChannelTree("top", relations, tasks)).toEqual(isWhole ? whole : null);
});

test("a row's key is cut into ids, which may hold its sign", () => {
  const ids = ["a-b", "c", "-d-"].map((id) => id.padEnd(26, "0"));
  expect(decomposeKey(ids.join("-"))).toMatchObject({ pathIds: ids, depth: 2, parentId: ids[1] });
  expect(decomposeKey("1-2-3")).toMatchObject({ taskId: "3", depth: 2, parentId: "2", prefixKey: "1-2" });
  expect(decomposeKey(ids[0]!)).toMatchObject({
    taskId: ids[0],
    depth: 0,
    parentId: undefined,
    prefixKey: "",
  });
});

test("a service may write null for no children", () => {
  const tree = { ...task("top"), children: [{ ...task("a", true), children: null }] } as unknown as Task;
  expect(handleTaskTrees([tree]).channelRelations).toEqual({ top: ["a"], a: [] });
});
