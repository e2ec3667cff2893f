import { EMPTY, fillChanges, fillRecord, fillRecords } from "./fillRecords";

test("null or missing lists and maps become empty, in an update only null ones", () => {
  expect(fillRecord({ id: "c", member_ids: null }, EMPTY.channel)).toEqual({ id: "c", member_ids: [] });
  expect(fillChanges({ pinned: true, member_ids: null }, EMPTY.channel)).toEqual({
    pinned: true,
    member_ids: [],
  });
  const field = { id: "f", access_rules: [{ type: "Staff", allowed_ids: null }], value_rules: null };
  expect(fillRecord({ fields: [field], access_rules: null }, EMPTY.definition)).toEqual({
    fields: [{ id: "f", access_rules: [{ type: "Staff", allowed_ids: [] }], value_rules: [], props: {} }],
    access_rules: [],
  });
  expect(fillRecord(null, { before: [EMPTY.post] })).toEqual({ before: [] });
});

test("an empty list in place of a map becomes an empty map", () => {
  expect(fillChanges({ task: { id: "t", props: [] } }, { task: EMPTY.task })).toEqual({
    task: { id: "t", props: {} },
  });
});

test("null records are removed from a list", () => {
  expect(fillRecord([null, { id: "t", props: {} }], [EMPTY.task])).toMatchObject([{ id: "t" }]);
});

test("complete records are returned unchanged", () => {
  const records = {
    a: { access_rules: [], fields: [{ props: {}, access_rules: [], value_rules: [] }] },
    b: undefined,
  };
  expect(fillRecords(records, EMPTY.definition)).toBe(records);
});
