import {
  constructChannelTree,
  getChannelRelationIds,
  getFirstParentsPath,
  getNodeRelationsSubset,
  getParentsPaths,
  getReverseRelations,
  getTopAncestorByReverseRelationsAndChildIds,
} from "./relations";

// "shared" is a child of both "a" and "b".
const relations = { top: ["a", "b"], a: ["shared"], b: ["b1", "shared"], shared: ["leaf"], other: [] };
const reverse = getReverseRelations(relations);

it("lists each descendant of a node once", () => {
  expect(getChannelRelationIds(relations, "top")).toEqual(["top", "a", "shared", "leaf", "b", "b1"]);
  expect(getChannelRelationIds(relations, "unknown")).toEqual(["unknown"]);
  expect(getNodeRelationsSubset(relations, ["a"])).toEqual({ a: ["shared"], shared: ["leaf"] });
});

it("finds every path from the top to a node", () => {
  expect(getParentsPaths(reverse, ["leaf", "top"])).toEqual({
    leaf: [
      ["top", "a", "shared"],
      ["top", "b", "shared"],
    ],
    top: [[]],
  });
  expect(getTopAncestorByReverseRelationsAndChildIds(reverse, ["leaf", "other"])).toEqual({
    leaf: ["top"],
    other: ["other"],
  });
});

it("builds a tree from the records that are loaded", () => {
  const records = { top: { name: "top" }, b: { name: "b" }, shared: { name: "shared" } };
  expect(constructChannelTree("top", relations, records)).toEqual({
    name: "top",
    children: [{ name: "b", children: [{ name: "shared", children: [] }] }],
  });
  expect(constructChannelTree("leaf", relations, records)).toBeNull();
});

it("stops at circular relations", () => {
  const circle = { a: ["b"], b: ["c"], c: ["a"] };
  const upwards = getReverseRelations(circle);
  expect(getParentsPaths(upwards, ["c"])).toEqual({ c: [["a", "b"]] });
  expect(getFirstParentsPath(upwards, "c")).toEqual(["a", "b"]);
  const records = { a: { name: "a" }, b: { name: "b" }, c: { name: "c" } };
  const tree = { name: "a", children: [{ name: "b", children: [{ name: "c", children: [] }] }] };
  expect(constructChannelTree("a", circle, records)).toEqual(tree);
});
