import { checkRows, clearResolvedDuplicates, editRow, type InviteRow } from "./inviteRows";

const row = (username: string, phone: string, errors = {}): InviteRow => ({
  id: username + phone,
  username,
  phone,
  errors,
});
const unpaired = "邀请信息需成对填写";

test.each([
  ["a complete one and an empty one", [row("王五", "13800000001"), row("", "")], ["|", "|"]],
  ["a name alone", [row("王五", "")], [`|${unpaired}`]],
  ["a number alone", [row("", "13800000001")], [`${unpaired}|`]],
  ["a short name, a wrong number", [row("王", "1-3")], ["名称不能少于两个字|请输入正确手机号"]],
  [
    "the same number twice, no number twice",
    [row("王五", "13800000001"), row("李四", "13800000001"), row("", ""), row("", "")],
    ["|", "|您输入的手机号重复，请确认后修改", "|", "|"],
  ],
])("an invitation row shows its errors: %s", (_, rows, expected) => {
  expect(checkRows(rows).map(({ errors }) => `${errors.username}|${errors.phone}`)).toEqual(expected);
});

test("the error of a duplicate number disappears only when the other row is gone", () => {
  const rows = checkRows([row("王五", "13800000001"), row("李四", "13800000001"), row("王五", "1-3")]);
  expect(clearResolvedDuplicates(rows)).toEqual(rows);
  expect(clearResolvedDuplicates(rows.slice(1)).map(({ errors }) => errors.phone)).toEqual([
    "",
    "请输入正确手机号",
  ]);
});

test("an edit checks its own field and clears the errors of empty ones", () => {
  const wrong = row("王", "", { username: "short", phone: unpaired });
  expect(editRow(wrong, { username: "李" }).errors).toEqual({ username: "名称不能少于两个字", phone: "" });
  expect(editRow(wrong, { phone: "x" }).errors).toEqual({ username: "short", phone: "请输入正确手机号" });
  expect(editRow(wrong, { username: "" }).errors).toEqual({ username: "", phone: "" });
});
