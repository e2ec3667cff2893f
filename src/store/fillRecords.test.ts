import { EMPTY, fillChanges, fillRecord, fillRecords } from "./fillRecords";

test("lists and maps that are null or absent become empty ones, at every depth; an update names only its own", () => {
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

test("an empty map may come as a list", () => {
  expect(fillChanges({ task: { id: "t", props: [] } }, { task: EMPTY.task })).toEqual({
    task: { id: "t", props: {} },
  });
});

test("a list of records has no gaps", () => {
  expect(fillRecord([null, { id: "t", props: {} }], [EMPTY.task])).toMatchObject([{ id: "t" }]);
});

test("records without a hole are the very same", () => {
  const records = {
    a: { access_rules: [], fields: [{ props: {}, access_rules: [], value_rules: [] }] },
    b: undefined,
  };
  expect(fillRecords(records, EMPTY.definition)).toBe(records);
});
