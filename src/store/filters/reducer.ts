import { EnterpriseTypes, FilterTypes, UserTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { FilterCondition } from "@/records/filters";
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
      return action.data?.length ? next(toRecords(action.data)) : state;
    case FilterTypes.ADDED_FILTERS:
      return next(combineMaps(filters, toRecords(action.data)));
    case FilterTypes.UPDATED_FILTERS:
      return next(updateProfileMapByMap(filters, toRecords(action.data)));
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

type Filter = Partial<SavedFilter> & Pick<SavedFilter, "id">;

const toRecords = <F extends Filter>(filters: readonly F[]) =>
  arrToIdProfileRecord(
    filters.map((filter) =>
      filter.conditions ? { ...filter, conditions: toCondition(filter.conditions) } : filter,
    ),
    ({ id }) => id,
  );

/** A node with the fields of both kinds: the service may send all of them, and leave those of the other kind empty. */
type AnyNode = Partial<Record<"type" | "field" | "operator" | "value" | "conditions", unknown>>;

function toCondition(node: FilterCondition): FilterCondition {
  const { type, conditions, field, operator, value }: AnyNode = node;
  const parts = Array.isArray(conditions) ? conditions.map(toCondition) : undefined;
  // The list of a filter that lets all tasks pass can be null. An empty "Or" would let none pass.
  return (
    type && (parts || !field)
      ? { type: parts ? type : "And", conditions: parts ?? [] }
      : { field: field ?? "", operator, value }
  ) as FilterCondition;
}
