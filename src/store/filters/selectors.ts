import { createSelector } from "reselect";

import type { Id } from "@/records/common";
import type { FilterType } from "@/records/tasks";

import { stableListOptions } from "../stableListOptions";
import type { RootState } from "../types";

// The filters are null until they are loaded.

export const getAllFilters = (state: RootState) => state.entities.filters.filters;

export const getFilterById = (state: RootState, filterId: Id) => getAllFilters(state)?.[filterId];

/** The filters of a type, oldest first. */
export const makeGetFilters = () =>
  createSelector(
    getAllFilters,
    (_: RootState, type: FilterType) => type,
    (filters, type) =>
      filters &&
      Object.values(filters)
        .flatMap((filter) => (filter?.type === type ? filter : []))
        .sort((one, other) => one.createAt - other.createAt),
    stableListOptions,
  );
