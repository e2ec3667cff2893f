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

/** The row after an edit. Only what was edited is checked; an empty box has nothing wrong until the rows are sent. */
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

/** All rows as they stand before they are sent, each with what is wrong with it. Empty rows don't count. */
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

/** A number is right again when the other row with it was changed or deleted. */
export const clearResolvedDuplicates = (rows: InviteRow[]): InviteRow[] =>
  rows.map((row) =>
    row.errors.phone === DUPLICATE_PHONE && rows.filter(({ phone }) => phone === row.phone).length === 1
      ? { ...row, errors: { ...row.errors, phone: "" } }
      : row,
  );

export const hasError = ({ errors }: InviteRow) => !!(errors.username || errors.phone);
