import { EMPTY, fillRecord, fillRecords } from "./fillRecords";

test("null lists and maps become empty ones, at every depth, and what is absent stays so", () => {
  expect(fillRecord({ id: "c", member_ids: null, notify_props: null }, EMPTY.channel)).toEqual({
    id: "c",
    member_ids: [],
    notify_props: { disturbing: true },
  });
  expect(fillRecord({ pinned: true }, EMPTY.channel)).toEqual({ pinned: true });
  const field = { id: "f", access_rules: [{ type: "Staff", allowed_ids: null }], value_rules: null };
  expect(fillRecord({ fields: [field], access_rules: null }, EMPTY.definition)).toEqual({
    fields: [{ id: "f", access_rules: [{ type: "Staff", allowed_ids: [] }], value_rules: [] }],
    access_rules: [],
  });
});

test("a list of records has no gaps", () => {
  expect(fillRecord([null, { id: "t", props: {} }], [EMPTY.task])).toEqual([{ id: "t", props: {} }]);
});

test("records without a hole are the very same", () => {
  const records = { a: { props: {}, fields: [{ props: {}, access_rules: [] }] }, b: undefined };
  expect(fillRecords(records, EMPTY.definition)).toBe(records);
});
