import { EntranceTypes } from "@/constants/actionTypes";
import type { CollaborationEntrance } from "@/records/tasks";

export const receivedEntrances = (data: CollaborationEntrance[] | null | undefined) => ({
  type: EntranceTypes.RECEIVED_ENTRANCES,
  data,
});

export const addedEntrances = (data: CollaborationEntrance[]) => ({
  type: EntranceTypes.ADDED_ENTRANCES,
  data,
});

export const updatedEntrances = (data: Partial<CollaborationEntrance>[]) => ({
  type: EntranceTypes.UPDATED_ENTRANCES,
  data,
});

export const deletedEntrances = (keys: string[]) => ({ type: EntranceTypes.DELETED_ENTRANCES, data: keys });

/** Also resets the field definitions, because the entrances are built from them. */
export const resetEntrances = () => ({ type: EntranceTypes.RESET_ENTRANCES });

type Creators = typeof import("./actions");

export type EntrancesAction = ReturnType<Creators[keyof Creators]>;
