import { readFormula } from "./readFormula";

const id = "a1b2c3d4e5f6g7h8i9j0k1l2m3";

it.each([
  [`#${id}.value#*0.5+10`, [id, "*0.5+10"]],
  [`(#${id}.a#+#${id}.b#)`, ["(", id, "+", id, ")"]],
  ["#short#+1", ["short", "+1"]],
  ["1#2", ["1#2"]],
  ["", []],
])("splits the formula %p into texts and references", (expression, pieces) =>
  expect(readFormula(expression).map(({ text, referenceId }) => referenceId ?? text)).toEqual(pieces),
);

it("treats an id without a field as text", () =>
  expect(readFormula(`#${id}#`)).toEqual([{ text: id, referenceId: undefined }]));
