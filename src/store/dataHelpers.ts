import { lruMemoize } from "reselect";

/** Pure functions for lists and for maps by id. If nothing changes, they return the same reference. */

type Key = string | number;
type Missing = null | undefined;
type IdMap = Record<string, unknown>;

export function sliceToLists<T>(list: readonly T[], size = 50) {
  const pieces: T[][] = [];
  for (let start = 0; start < list.length; start += size) pieces.push(list.slice(start, start + size));
  return pieces;
}

export function arrToIdBoolRecord(list: readonly Key[]) {
  const record: Record<string, true> = {};
  for (const id of list) record[id] = true;
  return record;
}

export function arrToIdProfileRecord<T>(list: readonly T[] | Missing, getKey: (item: T) => Key) {
  const record: Record<string, T> = {};
  for (const item of list ?? []) if (item) record[getKey(item)] = item;
  return record;
}

export const parseArrayToDictionary = (list: readonly Key[] | Missing) =>
  list ? arrToIdBoolRecord(list) : null;

export const parseArrayToRecord = <T, V>(
  list: readonly T[] | Missing,
  getKey: (item: T) => Key,
  getValue: (item: T) => V,
): Record<string, V> | null =>
  list ? Object.fromEntries(list.map((item) => [getKey(item), getValue(item)])) : null;

/** Groups the items by key. The items of a group keep their order. */
export function groupBy<T>(list: readonly T[], getKey: (item: T) => Key) {
  const groups: Record<string, T[]> = {};
  for (const item of list) (groups[getKey(item)] ??= []).push(item);
  return groups;
}

/** Builds one key from two values. */
export const buildCombineKey = (one: Key, other: Key) => `${one}:::${other}`;

export function removeDictionaryFromArray<T extends Key>(list: T[], idMap: IdMap) {
  const rest = list.filter((id: Key) => !idMap[id]);
  return rest.length === list.length ? list : rest;
}

export function removeArrayFromArray<L extends Key[] | Missing>(list: L, ids: readonly Key[] | Missing) {
  return list?.length && ids?.length ? (removeDictionaryFromArray(list, arrToIdBoolRecord(ids)) as L) : list;
}

/** Returns each record once. A record that moves down a list while it loads comes again with the next page. */
export const uniqueRecords = <T>(list: readonly T[], getKey: (item: T, index: number) => Key) => [
  ...new Map(list.map((item, i) => [getKey(item, i), item])).values(),
];

export const duplicateArray = <T>(list: Iterable<T>) => [...new Set(list)];

export function isSameArray(one: readonly unknown[] | Missing, other: readonly unknown[] | Missing) {
  return !!one && one.length === other?.length && one.every((item, i) => item === other[i]);
}

/** Returns `next` if it changes or adds an entry, otherwise `map`. Entries missing from `next` are not a change. */
export const getNewMapIfValueChanged = <M extends object>(map: M, next: M) =>
  Object.entries(next).some(([key, value]) => value !== map[key as keyof M]) ? next : map;

/** Returns the ids that the map lacks. An empty map counts as not loaded, and no ids are returned. */
export const getNonexistentIds = <T extends Key>(map: IdMap | Missing, ids: readonly T[] | Missing) =>
  (map && Object.keys(map).length && ids?.filter((id: Key) => !map[id])) || [];

export const getMinValueFromArray = (list: readonly number[]) =>
  list.reduce((min, value) => Math.min(min, value), Number.MAX_VALUE);

/** Removes the records that pass the test and returns the rest and the removed ids; `{}` if no record passes. */
export function getNextProfilesByCheckFunc<T extends { id: Key }>(
  map: Record<string, T | undefined> | Missing,
  test: (record: T) => boolean,
  withDeletedIds = true,
): {
  nextProfiles?: Record<string, T | undefined>;
  deletedProfileIds?: T["id"][];
  deletedProfileIdMap?: Record<string, true>;
} {
  const deletedIds = Object.values(map ?? {}).flatMap((record) => (record && test(record) ? record.id : []));
  if (!deletedIds.length) return {};

  const nextProfiles = { ...map };
  for (const id of deletedIds) delete nextProfiles[id];
  if (!withDeletedIds) return { nextProfiles };
  return {
    nextProfiles,
    deletedProfileIds: duplicateArray(deletedIds),
    deletedProfileIdMap: arrToIdBoolRecord(deletedIds),
  };
}

/** Returns the result of `getResult` for each id that has an entry, in the order of the ids. */
export function getResultFromMapByFunc<T, R>(
  map: Record<string, T | Missing> | Missing,
  ids: readonly Key[] | Missing,
  getResult: (entry: T) => R,
) {
  if (!map || !ids) return null;
  const results: R[] = [];
  for (const id of ids) {
    const entry = map[id];
    if (entry) results.push(getResult(entry));
  }
  return results;
}

export const getResultFromMapByIds = <T>(
  map: Record<string, T | Missing> | Missing,
  ids: readonly Key[] | Missing,
) => getResultFromMapByFunc(map, ids, (entry) => entry);

/** Removes the ids in `idMap` from a map of id lists, both its keys and the members of its lists. */
export function removeKeyAndValueInDic<T extends Key>(dic: Record<string, T[] | undefined>, idMap: IdMap) {
  const rest: typeof dic = {};
  let changed = false;
  for (const [key, list] of Object.entries(dic)) {
    if (idMap[key]) changed = true;
    else {
      rest[key] = list && removeDictionaryFromArray(list, idMap);
      changed ||= rest[key] !== list;
    }
  }
  return changed ? rest : dic;
}

/** Returns a map with only the entries of the given ids. */
export const pickByIds = <T>(map: Record<string, T | Missing>, ids: readonly Key[] | Missing) =>
  Object.fromEntries((ids ?? []).flatMap((id): [Key, T][] => (map[id] ? [[id, map[id]]] : [])));

export const anyMatch = <T>(list: readonly T[] | Missing, test: (item: T) => boolean) => !!list?.some(test);

export function hasIntersection<T>(one: readonly T[] | Missing, other: readonly T[] | Missing) {
  if (!one || !other) return false;
  const members = new Set(other);
  return one.some((item) => members.has(item));
}

export const combineArrays = <T>(...lists: (readonly T[] | Missing)[]) =>
  duplicateArray(lists.flatMap((list) => list ?? []));

/** Returns the items that all lists contain; an empty list if one of the lists is missing. */
export function getArrListIntersection<T>(...lists: (readonly T[] | Missing)[]): readonly T[] {
  const [first, ...others] = lists;
  if (!first || others.includes(null) || others.includes(undefined)) return [];
  const sets = others.map((list) => new Set(list));
  return sets.length ? first.filter((item) => sets.every((set) => set.has(item))) : first;
}

/** Creates a function that wraps a value in a list, and returns the same list while the value stays the same. */
export const makeGetArrayWrapper = <T>() => lruMemoize((value: T) => [value]);
