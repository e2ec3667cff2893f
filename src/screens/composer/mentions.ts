import { KeyWord } from "@/constants/general";
import { getFullNameOfStaff } from "@/domain/staffNames";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { findNameAt } from "@/ui/text/findNameAt";

/** Returns the text that mentions a member in a message. */
export const getMentionText = (staff: StaffView) => `${KeyWord.AtKey2}${getFullNameOfStaff(staff)} `;

interface Mention {
  staff: StaffView;
  start: number;
  end: number;
}

/** Finds the mentions of members in a text. Members with the same name are matched in the order of `staffs`. */
function findMentions(text: string, staffs: readonly StaffView[]): Mention[] {
  const names = staffs.map((staff) => getFullNameOfStaff(staff) ?? "");
  const found: Mention[] = [];
  for (let start = -1; (start = text.indexOf(KeyWord.AtKey2, start + 1)) >= 0;) {
    const name = findNameAt(text, start + 1, names);
    if (!name) continue;
    const namesakes = staffs.filter((_, i) => names[i] === name);
    const earlier = found.filter((mention) => namesakes.includes(mention.staff));
    const staff = namesakes[earlier.length] ?? namesakes[0]!;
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
  /** The position of the cursor before the edit. */
  cursor: number;
}

/** Returns how many characters an edit has left unchanged at the start and at the end of the text. */
export function findUnchangedEnds({ before, after, cursor }: Edit) {
  const shorterLength = Math.min(before.length, after.length);
  // The text after the cursor shows which one of several equal names or letters was changed.
  let end = before.length - cursor;
  if (end > shorterLength || !after.endsWith(before.slice(cursor)))
    for (end = 0; end < shorterLength && before.at(-1 - end) === after.at(-1 - end);) end++;
  let start = 0;
  while (start < shorterLength - end && before[start] === after[start]) start++;
  return { start, end };
}

/**
 * Returns the members who are mentioned after an edit, in the order of the text: those of `staffs` whose names it
 * contains, and those whom the edit has added. A member who is mentioned twice is listed twice, which tells mentions of
 * namesakes apart.
 */
export function getMentionsAfterEdit(edit: Edit, staffs: readonly StaffView[], added: readonly StaffView[]) {
  const { before, after } = edit;
  const { start, end } = findUnchangedEnds(edit);
  const mentions = findMentions(before, staffs);
  const suffixStart = before.length - end;
  const kept = [
    ...mentions.filter((mention) => mention.end <= start).map(({ staff }) => staff),
    ...added,
    ...mentions.filter((mention) => mention.start >= suffixStart).map(({ staff }) => staff),
  ];
  // An edit can seem larger than it is, because Android does not always report the cursor, undoing changes text far
  // from the cursor, and a corrected text can be pasted over the old one. Those who are still named stay mentioned.
  const others = staffs.filter((staff) => !kept.includes(staff));
  return findMentions(after, [...kept, ...others]).map(({ staff }) => staff);
}

/**
 * Returns the position of the at sign if the edit has inserted exactly that character, otherwise -1. Next to another at
 * sign, only the cursor shows which one is new.
 */
export function findTypedAtSign({ before, after, cursor }: Edit): number {
  const found = [...after.matchAll(atSign)].filter(({ 0: sign, index }) => {
    const textAfter = after.slice(index + 1);
    const end = before.length - textAfter.length;
    if (end < index || !before.startsWith(after.slice(0, index)) || !before.endsWith(textAfter)) return false;
    // When only text next to the sign was deleted, the sign is not new.
    const replaced = before.slice(index, end);
    return !replaced.startsWith(sign) && !replaced.endsWith(sign);
  });
  // If the cursor is out of date, the first one is chosen, because the last one can belong to a mention.
  return (found.find(({ index }) => index === cursor) ?? found[0])?.index ?? -1;
}

const atSign = new RegExp(`[${KeyWord.AtKey1}${KeyWord.AtKey2}]`, "g");
