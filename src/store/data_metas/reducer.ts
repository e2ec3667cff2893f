import { DataMetaTypes, EnterpriseTypes, EntranceTypes, UserTypes } from "@/constants/actionTypes";
import type { DataMeta } from "@/records/definitions";

import type { Action } from "../action";
import { arrToIdProfileRecord } from "../dataHelpers";
import { EMPTY, fillChanges, fillRecord, fillRecords } from "../fillRecords";
import { combineMaps, reduceNextState, updateProfileMapByMap } from "../reducerHelpers";

/** The enterprise's field definitions; null until they are loaded. */
export interface DataMetasState {
  staff: DataMeta | null;
  /** The definitions of tasks and projects, by type. */
  collaboration: Record<string, DataMeta | undefined> | null;
}

const initialState: DataMetasState = { staff: null, collaboration: null };

export function reducer(state = initialState, action: Action): DataMetasState {
  const next = (changes: Partial<DataMetasState>) => reduceNextState({ ...state, ...changes }, state);
  const { staff, collaboration } = state;

  switch (action.type) {
    case DataMetaTypes.RECEIVED_STAFF_DATA_META:
      return action.data ? next({ staff: fillRecord(action.data, EMPTY.definition) }) : state;
    case DataMetaTypes.UPDATED_STAFF_DATA_META:
      return next({ staff: combineMaps(staff, fillChanges(action.data, EMPTY.definition)) });
    case DataMetaTypes.RECEIVED_COLLABORATION_DATA_METAS:
      return action.data ? next({ collaboration: byType(action.data) }) : state;
    case DataMetaTypes.UPDATED_COLLABORATION_DATA_META:
      return next({
        collaboration: updateProfileMapByMap(collaboration, byType([action.data], fillChanges)),
      });
    case DataMetaTypes.ADDED_COLLABORATION_DATA_META:
      return next({ collaboration: combineMaps(collaboration, byType([action.data])) });
    case EntranceTypes.RESET_ENTRANCES:
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

const byType = <T extends Partial<DataMeta> & { type: string }>(definitions: T[], fillOne = fillRecord) =>
  fillRecords(
    arrToIdProfileRecord(definitions, ({ type }) => type),
    EMPTY.definition,
    fillOne,
  );
