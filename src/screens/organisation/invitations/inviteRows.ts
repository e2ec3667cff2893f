import { isValidPhone, isValidStaffName } from "@/common/validators";

export interface InviteRow {
  id: string;
  username: string;
  phone: string;
  errors: { username?: string; phone?: string };
}

const UNPAIRED = "邀请信息需成对填写";
const DUPLICATE_PHONE = "您输入的手机号重复，请确认后修改";

const nameError = (name: string) => (!name || isValidStaffName(name) ? "" : "名称不能少于两个字");
const phoneError = (phone: string) => (!phone || isValidPhone(phone) ? "" : "请输入正确手机号");

/**
 * Returns the row after an edit. Only the edited field is checked, and an empty field has no error until the rows are
 * sent.
 */
export function editRow(row: InviteRow, change: Partial<Pick<InviteRow, "username" | "phone">>): InviteRow {
  const next = { ...row, ...change };
  const errors = {
    username: change.username === undefined ? row.errors.username : nameError(change.username),
    phone: change.phone === undefined ? row.errors.phone : phoneError(change.phone),
  };
  return {
    ...next,
    errors: { username: next.username && errors.username, phone: next.phone && errors.phone },
  };
}

/** Checks all rows before they are sent, and returns them with their errors. Empty rows have none. */
export function checkRows(rows: InviteRow[]): InviteRow[] {
  const phones = new Set<string>();
  return rows.map((row) => {
    const { username, phone } = row;
    const isDuplicate = phone && phones.has(phone);
    phones.add(phone);
    return {
      ...row,
      errors: {
        username: phone && !username ? UNPAIRED : nameError(username),
        phone: isDuplicate ? DUPLICATE_PHONE : username && !phone ? UNPAIRED : phoneError(phone),
      },
    };
  });
}

/** Removes the error from a duplicate number after the other row with this number was changed or deleted. */
export const clearResolvedDuplicates = (rows: InviteRow[]): InviteRow[] =>
  rows.map((row) =>
    row.errors.phone === DUPLICATE_PHONE && rows.filter(({ phone }) => phone === row.phone).length === 1
      ? { ...row, errors: { ...row.errors, phone: "" } }
      : row,
  );

export const hasError = ({ errors }: InviteRow) => !!(errors.username || errors.phone);
