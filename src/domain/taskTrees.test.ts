import type { Task } from "@/records/tasks";

import { constructCompletedChannelTree, decomposeKey, handleTaskTrees } from "./taskTrees";

const task = (id: string, leaf = false) => ({ id, leaf }) as Task;
const tasks = { top: task("top"), a: task("a"), b: task("b", true) };

test.each([
  ["complete", { top: ["a", "b"], a: ["b"], b: [] }, true],
  ["a task's children are not loaded", { top: ["a", "b"], a: ["b"] }, false],
  ["a record is missing", { top: ["a", "x"], a: ["b"], b: [], x: [] }, false],
  ["the children of a parent are missing", { top: ["a"], a: [], b: [] }, false],
  ["with a cycle", { top: ["a", "b"], a: ["top", "b"], b: [] }, true],
])("a task tree is built only when it is complete: %s", (_, relations, isWhole) => {
  const b = { ...tasks.b, children: [] };
  const whole = { ...tasks.top, children: [{ ...tasks.a, children: [b] }, b] };
  expect(constructCompletedChannelTree("top", relations, tasks)).toEqual(isWhole ? whole : null);
});

test("a row key is split into task ids, even when they contain a dash", () => {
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

test("null children of a task count as none", () => {
  const tree = { ...task("top"), children: [{ ...task("a", true), children: null }] } as unknown as Task;
  expect(handleTaskTrees([tree]).channelRelations).toEqual({ top: ["a"], a: [] });
});
