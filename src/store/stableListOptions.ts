import { isSameArray } from "./dataHelpers";

/** For selectors that make a list of records: the same list comes back while its own records stay the same. */
export const stableListOptions = { memoizeOptions: { resultEqualityCheck: isSameArray } };
