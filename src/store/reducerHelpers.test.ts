import { EnterpriseTypes } from "@/constants/actionTypes";

import {
  combineArray,
  handleReducerIds,
  handleReducerSet,
  insertElementIntoArray,
  mergeArray,
  moveArrayElement,
  removeMapByKeys,
  updateProfileMapByMap,
} from "./reducerHelpers";

const same = Symbol("the object that was given");

describe("a collection of ids", () => {
  test.each([
    ["RECEIVED_X", null, [], []],
    ["RECEIVED_X", null, ["b", "a", "b"], ["b", "a"]],
    ["RECEIVED_X", ["a"], ["b", "a"], ["a", "b"]],
    ["RECEIVED_X", ["a"], undefined, same],
    ["COVERED_X", null, ["a"], null],
    ["COVERED_X", ["a"], ["b"], ["b"]],
    ["ADDED_X", null, ["a"], null],
    ["ADDED_X", ["a"], ["a"], same],
    ["ADDED_X", ["a"], ["b"], ["a", "b"]],
    ["REMOVED_X", null, ["a"], null],
    ["REMOVED_X", ["a", "b"], ["a"], ["b"]],
    ["RESET_X", ["a"], undefined, null],
    [EnterpriseTypes.CHECKOUT_ENTERPRISE, ["a"], undefined, null],
    ["RECEIVED_Y", ["a"], ["b"], same],
  ])("handles %s on %j with %j", (type, state, ids, expected) => {
    const idMap = ids && Object.fromEntries(ids.map((id) => [id, true]));
    const list = handleReducerIds(state, { type, data: { ids, idMap } } as { type: string }, "X");
    if (expected === same) expect(list).toBe(state);
    else expect(list).toEqual(expected);

    const set = state && new Set(state);
    const nextSet = handleReducerSet(set, type, ids, "X");
    if (expected === same) expect(nextSet).toBe(set);
    else expect(nextSet && [...nextSet]).toEqual(expected);
  });
});

test.each([
  [[1, 2], null, 3, [1, 2, 3]],
  [[1, 2], "", 3, [3, 1, 2]],
  [[1, 2, 3], 1, 3, [1, 3, 2]],
  [[1, 2, 3], 9, 1, [2, 3, 1]],
  [[], 9, 1, [1]],
  [undefined, "", 1, [1]],
])("in %j, after the id %j, inserting %j gives %j", (list, previousId, id, expected) => {
  expect(insertElementIntoArray(list, previousId, id)).toEqual(expected);
});

test.each([
  [[1, 2, 3], "", 3, [3, 1, 2]],
  [[1, 2, 3], 3, 1, [2, 3, 1]],
  [[1, 2, 3], 9, 3, same],
  [[1, 2, 3], undefined, 3, same],
  [[1, 2, 3], "", 9, same],
])("in %j, after the id %j, moving %j gives %p", (list, previousId, id, expected) => {
  const moved = moveArrayElement(list, previousId, id);
  if (expected === same) expect(moved).toBe(list);
  else expect(moved).toEqual(expected);
});

test.each([
  [undefined, ["b", "b"], ["b", "b"]],
  [[], ["b"], ["b"]],
  [["a"], ["b", "a"], ["a", "b"]],
  [["a"], undefined, same],
  [[], [], same],
])("merging %j and %j gives %p", (list, ids, expected) => {
  const merged = mergeArray<string>(list, ids);
  if (expected === same) expect(merged).toBe(list);
  else expect(merged).toEqual(expected);
});

test("an update without changes returns the same object", () => {
  const list = ["a", "a", "b"];
  expect(combineArray(list, ["b"])).toBe(list);
  expect(combineArray(list, ["c"])).toEqual(["a", "b", "c"]);

  const map: Record<string, { n: number; m?: number } | undefined> = { a: { n: 1, m: 2 }, b: { n: 1 } };
  expect(updateProfileMapByMap(map, { a: { n: 1 }, c: { n: 2 } })).toBe(map);
  const updated = updateProfileMapByMap(map, { a: { n: 2 }, c: { n: 2 } });
  expect(updated).toEqual({ a: { n: 2, m: 2 }, b: { n: 1 } });
  expect(updated.b).toBe(map.b);
  expect(removeMapByKeys(map, ["c"])).toBe(map);
  expect(removeMapByKeys(map, ["a", "c"])).toEqual({ b: { n: 1 } });
});
