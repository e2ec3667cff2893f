import { combineArray } from "./reducerHelpers";

/** Adds the missing ids and sorts in descending order: newer posts and files have greater ids. */
export function addNewestFirst(list: number[], ids: readonly number[]) {
  const joined = combineArray(list, ids);
  return joined === list ? list : joined.sort((a, b) => b - a);
}
