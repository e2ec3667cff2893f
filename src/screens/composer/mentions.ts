import { KeyWord } from "@/constants/general";
import { getFullNameOfStaff } from "@/domain/staffNames";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { findNameAt } from "@/ui/text/findNameAt";

/** How a member is written into a message. */
export const getMentionText = (staff: StaffView) => `${KeyWord.AtKey2}${getFullNameOfStaff(staff)} `;

interface Mention {
  staff: StaffView;
  start: number;
  end: number;
}

/** Where the members stand in a text. Of namesakes, who are in the order of the text, each has a place of his own. */
function findMentions(text: string, staffs: readonly StaffView[]): Mention[] {
  const names = staffs.map((staff) => getFullNameOfStaff(staff) ?? "");
  const found: Mention[] = [];
  for (let start = -1; (start = text.indexOf(KeyWord.AtKey2, start + 1)) >= 0;) {
    const name = findNameAt(text, start + 1, names);
    if (!name) continue;
    const namesakes = staffs.filter((_, i) => names[i] === name);
    const staff = namesakes.find((one) => !found.some((mention) => mention.staff === one)) ?? namesakes[0]!;
    const end = start + 1 + name.length;
    found.push({ staff, start, end });
    start = end - 1;
  }
  return found;
}

export const getMentionIds = (text: string, staffs: readonly StaffView[]): Id[] => [
  ...new Set(findMentions(text, staffs).map(({ staff }) => staff.user_id)),
];

interface Edit {
  before: string;
  after: string;
  /** Where the cursor stood. */
  cursor: number;
}

/** The characters that an edit has left alone, at the beginning and at the end of the text. */
export function findUnchangedEnds({ before, after, cursor }: Edit) {
  const most = Math.min(before.length, after.length);
  // What stands behind the cursor tells where namesakes or doubled letters were changed.
  let end = before.length - cursor;
  if (end > most || !after.endsWith(before.slice(cursor)))
    for (end = 0; end < most && before.at(-1 - end) === after.at(-1 - end);) end++;
  let start = 0;
  while (start < most - end && before[start] === after[start]) start++;
  return { start, end };
}

/** Who is mentioned after an edit: those whose names it has left alone, and who came in with it. */
export function getMentionsAfterEdit(edit: Edit, staffs: readonly StaffView[], added: readonly StaffView[]) {
  const { start, end } = findUnchangedEnds(edit);
  const mentions = findMentions(edit.before, staffs);
  const behind = edit.before.length - end;
  const kept = [
    ...mentions.filter((mention) => mention.end <= start).map(({ staff }) => staff),
    ...added,
    ...mentions.filter((mention) => mention.start >= behind).map(({ staff }) => staff),
  ];
  return [...new Set(findMentions(edit.after, kept).map(({ staff }) => staff))];
}

/** Where the one character that the edit put in is an at sign; -1 for every other edit. */
export function findTypedAtSign(before: string, after: string): number {
  const found = [...after.matchAll(atSign)].findLast(({ 0: sign, index }) => {
    const follows = after.slice(index + 1);
    const end = before.length - follows.length;
    if (end < index || !before.startsWith(after.slice(0, index)) || !before.endsWith(follows)) return false;
    // Where only something beside it was deleted, the sign is the old one.
    const replaced = before.slice(index, end);
    return !replaced.startsWith(sign) && !replaced.endsWith(sign);
  });
  return found?.index ?? -1;
}

const atSign = new RegExp(`[${KeyWord.AtKey1}${KeyWord.AtKey2}]`, "g");
