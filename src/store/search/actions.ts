import { SearchTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";

/** What the user searched for ("keyword") or opened from the results; then `data` is the opened record. */
export interface RecentSearchTerm {
  type: "keyword" | "channel" | "department" | "staff" | "chattingRecord";
  term: string;
  data?: object;
}

export const receiveTerm = (enterpriseId: Id, term: RecentSearchTerm, append: boolean) => ({
  type: SearchTypes.RECEIVED_SEARCH_TERM,
  data: { enterpriseId, term, append },
});

export const clearTerms = (enterpriseId: Id) => ({
  type: SearchTypes.REMOVE_SEARCH_TERMS,
  data: { enterpriseId },
});

export type SearchAction = ReturnType<typeof receiveTerm> | ReturnType<typeof clearTerms>;
