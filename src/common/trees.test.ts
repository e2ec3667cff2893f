import { constructTreeStruct, handleTreeStruct } from "./trees";

interface Node {
  id: number;
  children?: Node[];
}

test("a flattened tree can be rebuilt unchanged", () => {
  const inner = {
    id: 3,
    children: [
      { id: 9, children: [] },
      { id: 4, children: [] },
    ],
  };
  const tree: Node = { id: 5, children: [{ id: 7, children: [] }, inner] };
  const flat = handleTreeStruct(tree);
  expect(flat.idToChildIdsMap).toEqual({ 3: [9, 4], 4: [], 5: [7, 3], 7: [], 9: [] });
  expect(flat.idMap[5]).toEqual({ id: 5 });
  expect(constructTreeStruct(flat)).toEqual([tree]);
  expect(constructTreeStruct(flat, 3)).toEqual([inner]);
  expect(flat.idMap[5]).toEqual({ id: 5 });
});
