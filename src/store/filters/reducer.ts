import { EnterpriseTypes, FilterTypes, UserTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { SavedFilter } from "@/records/tasks";

import type { Action } from "../action";
import { arrToIdProfileRecord } from "../dataHelpers";
import { combineMaps, reduceNextState, removeMapByKeys, updateProfileMapByMap } from "../reducerHelpers";

export interface FiltersState {
  /** The saved filters; null until some are loaded. */
  filters: Record<Id, SavedFilter | undefined> | null;
}

const initialState: FiltersState = { filters: null };

export function reducer(state = initialState, action: Action): FiltersState {
  const { filters } = state;
  const next = (changed: typeof filters) => reduceNextState({ filters: changed }, state);

  switch (action.type) {
    case FilterTypes.RECEIVED_FILTERS:
      return action.data?.length ? next(arrToIdProfileRecord(action.data, getId)) : state;
    case FilterTypes.ADDED_FILTERS:
      return next(combineMaps(filters, arrToIdProfileRecord(action.data, getId)));
    case FilterTypes.UPDATED_FILTERS:
      return next(updateProfileMapByMap(filters, arrToIdProfileRecord(action.data, getId)));
    case FilterTypes.DELETED_FILTERS:
      return next(removeMapByKeys(filters, action.data));
    case FilterTypes.RESET_FILTERS:
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

const getId = (filter: Pick<SavedFilter, "id">) => filter.id;
