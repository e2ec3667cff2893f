import type { StaffView } from "@/records/organisation";

export type Named = Pick<StaffView, "name"> & Partial<Pick<StaffView, "nickname">>;
type Maybe<T> = T | null | undefined;

/** Returns the nickname, or the name when there is none. */
export const getSingleName = (staff: Maybe<Named>) => staff && (staff.nickname || staff.name);

/** Returns the nickname with the name in brackets, or only the name when there is no nickname. */
export const getFullNameOfStaff = (staff: Maybe<Named>) =>
  staff && (staff.nickname ? `${staff.nickname}(${staff.name})` : staff.name);

export const getSingleNames = (staffs: readonly Maybe<Named>[], separator = ", ") =>
  staffs.map(getSingleName).filter(Boolean).join(separator);

export const getFullNameOfStaffs = (staffs: readonly Maybe<Named>[], separator = ", ") =>
  staffs.map(getFullNameOfStaff).filter(Boolean).join(separator);
