import { EnterpriseTypes, UserTypes } from "@/constants/actionTypes";
import { ActionPrefix } from "@/constants/general";
import type { ById } from "@/records/common";

import { duplicateArray, isSameArray } from "./dataHelpers";

/** Helpers with which reducers change lists and maps. If nothing changes, they return the same reference. */

type Key = string | number;
type Missing = null | undefined;

let writableMaps: WeakSet<object> | undefined;

/**
 * Calls `run`, during which each map is copied only once: the copies are added to `maps`, and later changes mutate
 * them. Intended for long series of changes to large maps. Selectors must not read these maps in between.
 */
export function withWritableMaps<T>(maps: WeakSet<object>, run: () => T): T {
  writableMaps = maps;
  try {
    return run();
  } finally {
    writableMaps = undefined;
  }
}

function copyMap<M extends object>(map: M): M {
  if (writableMaps?.has(map)) return map;
  const copy = { ...map };
  writableMaps?.add(copy);
  return copy;
}

/** Applies the generic actions of the collection `name` to a list of ids, which is null until it is loaded. */
export function handleReducerIds<T extends Key>(
  state: T[] | null = null,
  action: { type: string },
  name: string,
): T[] | null {
  const { ids, idMap } = (action as { data?: { ids?: T[]; idMap?: Record<string, unknown> } }).data ?? {};
  switch (action.type) {
    case ActionPrefix.RECEIVED + name:
      if (!ids) return state;
      return state ? combineArray(state, ids) : duplicateArray(ids);
    case ActionPrefix.COVERED + name:
      return state && ids ? ids : state;
    case ActionPrefix.ADDED + name:
      return state && combineArray(state, ids);
    case ActionPrefix.REMOVED + name:
      return state && idMap ? state.filter((id: Key) => !idMap[id]) : state;
    case ActionPrefix.RESET + name:
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return null;
    default:
      return state;
  }
}

/** Like `handleReducerIds`, for a set of ids. `data` is the action's list of ids. */
export function handleReducerSet<T extends Key>(
  state: Set<T> | null = null,
  type: string,
  data: readonly T[] | Missing,
  name: string,
): Set<T> | null {
  switch (type) {
    case ActionPrefix.RECEIVED + name:
      return data ? addToSet(state ?? new Set(), data, !state) : state;
    case ActionPrefix.COVERED + name:
      return state && data ? new Set(data) : state;
    case ActionPrefix.ADDED + name:
      return state && data ? addToSet(state, data) : state;
    case ActionPrefix.REMOVED + name: {
      if (!state || !data) return state;
      const rest = new Set(state);
      for (const id of data) rest.delete(id);
      return rest.size === state.size ? state : rest;
    }
    case ActionPrefix.RESET + name:
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return null;
    default:
      return state;
  }
}

function addToSet<T>(set: Set<T>, ids: readonly T[], isNew = false) {
  const union = new Set([...set, ...ids]);
  return isNew || union.size > set.size ? union : set;
}

/** Returns `previousState` if it already contains the value of every property of `nextState`, otherwise `nextState`. */
export function reduceNextState<S extends object>(nextState: S, previousState: S | Missing): S {
  const keys = Object.keys(nextState) as (keyof S)[];
  return previousState && keys.every((key) => nextState[key] === previousState[key])
    ? previousState
    : nextState;
}

export function combineMaps<M extends object | Missing>(
  map: M,
  updates: Partial<NonNullable<M>> | Missing,
): M {
  return map && updates && Object.keys(updates).length ? Object.assign(copyMap(map), updates) : map;
}

/** Caches the members of lists: long lists that do not change are searched for the same ids again and again. */
const members = new WeakMap<readonly Key[], ReadonlySet<Key>>();

/** Returns the ids of `list` followed by the new ones of `ids`. */
export function combineArray<L extends Key[] | Missing>(list: L, ids: readonly Key[] | Missing): L {
  if (!list || !ids) return list;
  let knownIds = members.get(list);
  if (!knownIds) members.set(list, (knownIds = new Set(list)));
  return ids.every((id) => knownIds.has(id)) ? list : (duplicateArray([...list, ...ids]) as L);
}

/** Like `combineArray`, but returns `ids` if the list is missing or empty. */
export const mergeArray = <T extends Key>(list: T[] | Missing, ids: T[] | Missing) =>
  ids?.length && !list?.length ? ids : combineArray(list, ids);

/** Returns `ids` followed by the other ids of `list`. */
export function prependArray<T extends Key>(list: T[] | Missing, ids: readonly T[]): T[] {
  const next = duplicateArray([...ids, ...(list ?? [])]);
  return list && isSameArray(next, list) ? list : next;
}

export function decreaseArray<T extends Key>(list: T[], idSet: ReadonlySet<T>) {
  const rest = list.filter((id) => !idSet.has(id));
  return rest.length === list.length ? list : rest;
}

/** Merges each update into the record of the same key; keys without a record are skipped. */
export function updateProfileMapByMap<M extends ById<object> | Missing>(
  map: M,
  updates: { [K in keyof M]?: Partial<NonNullable<M[K]>> } | Missing,
): M {
  return mapEntries(map, updates, (record, update) => reduceNextState({ ...record, ...update }, record));
}

/** Appends the new members of each update to the list of the same key; keys without a list are skipped. */
export function updateArrayMapByMap<T extends Key, M extends ById<T[]> | Missing>(
  map: M,
  updates: ById<T[]> | Missing,
): M {
  return mapEntries(map, updates, combineArray<T[]>);
}

function mapEntries<M extends ById<unknown> | Missing, V extends object>(
  map: M,
  updates: ById<unknown> | Missing,
  merge: (entry: V, update: V) => V,
): M {
  if (!map || !updates) return map;
  let next: ById<unknown> | undefined;
  for (const [key, update] of Object.entries(updates)) {
    const entry = map[key];
    if (!entry || !update) continue;
    const merged = merge(entry as V, update as V);
    if (merged !== entry) (next ??= copyMap(map) as ById<unknown>)[key] = merged;
  }
  return (next as M | undefined) ?? map;
}

export function removeMapByKeys<M extends ById<unknown> | Missing>(
  map: M,
  keys: readonly Key[] | Missing,
): M {
  const present = keys?.filter((key) => map?.[key]);
  if (!map || !present?.length) return map;
  const rest = copyMap(map);
  for (const key of present) delete rest[key];
  return rest;
}

/** Replaces the entry of each key by the result of `change`. An undefined result removes the entry. */
export function changeEntries<T>(
  map: ById<T>,
  keys: readonly Key[] | Missing,
  change: (entry: T | undefined, key: Key) => T | undefined,
) {
  let next: ById<T> | undefined;
  for (const key of keys ?? []) {
    const entry = (next ?? map)[key];
    const changed = change(entry, key);
    if (changed === entry) continue;
    next ??= copyMap(map);
    if (changed === undefined) delete next[key];
    else next[key] = changed;
  }
  return next ?? map;
}

/** Removes the ids in `idMap` from every list of the map. */
export function removeMapArrayByIdMap<T extends Key, M extends ById<T[]> | Missing>(
  map: M,
  idMap: Record<string, unknown> | Missing,
): M {
  if (!map || !idMap) return map;
  let next: ById<T[]> | undefined;
  for (const [key, list] of Object.entries(map)) {
    const rest = list?.filter((id: Key) => !idMap[id]);
    if (rest && rest.length !== list?.length) (next ??= { ...map })[key] = rest;
  }
  return (next as M | undefined) ?? map;
}

/**
 * Inserts `id` after `previousId`: first if that is "" or 0, last if it is missing or not in the list.
 */
export function insertElementIntoArray<T extends Key>(
  list: T[] | Missing,
  previousId: Key | Missing,
  id: T,
): T[] {
  const rest = (list ?? []).filter((other) => other !== id);
  if (previousId === "" || previousId === 0) return [id, ...rest];
  const index = rest.findIndex((other) => other === previousId) + 1 || rest.length;
  return [...rest.slice(0, index), id, ...rest.slice(index)];
}

/** Moves `id` after `previousId`, or to the front if that is "". Never adds an id. */
export function moveArrayElement<T extends Key>(
  list: T[] | Missing,
  previousId: Key | Missing,
  id: T | Missing,
) {
  const isListed = (searchedId: Key | Missing) => !!list?.some((other) => other === searchedId);
  if (id == null || !isListed(id) || previousId === id) return list;
  return previousId === "" || isListed(previousId) ? insertElementIntoArray(list, previousId, id) : list;
}
