import {
  getArrListIntersection,
  getNewMapIfValueChanged,
  getNextProfilesByCheckFunc,
  getNonexistentIds,
  getResultFromMapByIds,
  removeArrayFromArray,
  removeKeyAndValueInDic,
  sliceToLists,
} from "./dataHelpers";

test("a list is split into parts without losing the rest", () => {
  const list = Array.from({ length: 120 }, (_, i) => i);
  expect(sliceToLists(list).map(({ length }) => length)).toEqual([50, 50, 20]);
  expect(sliceToLists(list, 120)).toEqual([list]);
  expect(sliceToLists([])).toEqual([]);
});

test("a removal returns the same object when nothing is removed", () => {
  const list = [1, 2];
  expect(removeArrayFromArray(list, [3])).toBe(list);
  expect(removeArrayFromArray(list, [1])).toEqual([2]);

  const dic: Record<string, string[] | undefined> = { a: ["b", "c"], b: ["c"], c: [] };
  expect(removeKeyAndValueInDic(dic, { d: true })).toBe(dic);
  const rest = removeKeyAndValueInDic(dic, { b: true });
  expect(rest).toEqual({ a: ["c"], c: [] });
  expect(rest.c).toBe(dic.c);
});

test("records are found by id and removed by a check", () => {
  const map = { 1: { id: 1 }, 2: { id: 2 } };
  expect(getResultFromMapByIds(map, [2, 3, 1])).toEqual([{ id: 2 }, { id: 1 }]);
  expect(getNextProfilesByCheckFunc(map, () => false)).toEqual({});
  expect(getNextProfilesByCheckFunc(map, ({ id }) => id === 1)).toEqual({
    nextProfiles: { 2: { id: 2 } },
    deletedProfileIds: [1],
    deletedProfileIdMap: { 1: true },
  });
});

test("a map is replaced only by one with changed values", () => {
  const map: Record<string, number | undefined> = { a: 1, b: 2 };
  expect(getNewMapIfValueChanged(map, { a: 1 })).toBe(map);
  for (const next of [{ a: 2 }, { a: 1, c: 3 }]) expect(getNewMapIfValueChanged(map, next)).toBe(next);
});

test("ids count as missing only in a map that is not empty", () => {
  expect(getNonexistentIds({ 2: {} }, [3, 2, 1])).toEqual([3, 1]);
  for (const map of [null, {}]) expect(getNonexistentIds(map, [1])).toEqual([]);
});

test.each([
  [[], []],
  [[[1, 1]], [1, 1]],
  [
    [
      [3, 1, 2, 1],
      [1, 3],
      [3, 1, 4],
    ],
    [3, 1, 1],
  ],
  [[[1], null], []],
  [[undefined, [1]], []],
])("the intersection of %j is %j", (lists, expected) => {
  expect(getArrListIntersection<number>(...lists)).toEqual(expected);
});
