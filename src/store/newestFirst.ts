import { combineArray } from "./reducerHelpers";

/** The list with those ids added that it lacks, the greatest first: ids of posts and files grow with time. */
export function addNewestFirst(list: number[], ids: readonly number[]) {
  const joined = combineArray(list, ids);
  return joined === list ? list : joined.sort((a, b) => b - a);
}
