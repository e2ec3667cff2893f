import { getFullNameOfStaff } from "@/common/staffNames";
import { KeyWord } from "@/constants/general";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";

/** How a member stands in a message; the blank belongs to it. */
export const getMentionText = (staff: StaffView) => `${KeyWord.AtKey2}${getFullNameOfStaff(staff)} `;

/** Those who still stand in the text. */
export const getMentionIds = (text: string, members: ReadonlyMap<Id, StaffView>): Id[] =>
  [...members].filter(([, staff]) => text.includes(getMentionText(staff))).map(([id]) => id);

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
