import { FilterTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { SavedFilter } from "@/records/tasks";

export const receivedFilters = (data: SavedFilter[] | null | undefined) => ({
  type: FilterTypes.RECEIVED_FILTERS,
  data,
});

export const addedFilters = (data: SavedFilter[]) => ({ type: FilterTypes.ADDED_FILTERS, data });

export const updatedFilters = (data: (Partial<SavedFilter> & Pick<SavedFilter, "id">)[]) => ({
  type: FilterTypes.UPDATED_FILTERS,
  data,
});

export const deletedFilters = (ids: Id[]) => ({ type: FilterTypes.DELETED_FILTERS, data: ids });

export const resetFilters = () => ({ type: FilterTypes.RESET_FILTERS });

type Creators = typeof import("./actions");

export type FiltersAction = ReturnType<Creators[keyof Creators]>;
