import { EnterpriseTypes, EntranceTypes, UserTypes } from "@/constants/actionTypes";
import type { CollaborationEntrance } from "@/records/tasks";

import type { Action } from "../action";
import { arrToIdProfileRecord } from "../dataHelpers";
import { combineMaps, reduceNextState, removeMapByKeys, updateProfileMapByMap } from "../reducerHelpers";
import { getEntranceKey } from "./entranceRecords";

export interface EntrancesState {
  /** By entrance key; null until they are loaded. */
  collaborationEntrances: Record<string, CollaborationEntrance | undefined> | null;
}

const initialState: EntrancesState = { collaborationEntrances: null };

export function reducer(state = initialState, action: Action): EntrancesState {
  const { collaborationEntrances: entrances } = state;
  const next = (changed: typeof entrances) => reduceNextState({ collaborationEntrances: changed }, state);

  switch (action.type) {
    case EntranceTypes.RECEIVED_ENTRANCES:
      return action.data ? next(arrToIdProfileRecord(action.data, getEntranceKey)) : state;
    case EntranceTypes.ADDED_ENTRANCES:
      return next(combineMaps(entrances, arrToIdProfileRecord(action.data, getEntranceKey)));
    case EntranceTypes.UPDATED_ENTRANCES:
      return next(updateProfileMapByMap(entrances, arrToIdProfileRecord(action.data, getEntranceKey)));
    case EntranceTypes.DELETED_ENTRANCES:
      return next(removeMapByKeys(entrances, action.data));
    case EntranceTypes.RESET_ENTRANCES:
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}
