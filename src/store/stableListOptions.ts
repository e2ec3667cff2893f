import { isSameArray } from "./dataHelpers";

/** Options for selectors that return a list of records: the list stays the same while its records stay the same. */
export const stableListOptions = { memoizeOptions: { resultEqualityCheck: isSameArray } };
