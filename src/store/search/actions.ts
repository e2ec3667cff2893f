import type { FoundDepartment, FoundStaff, PostSearchSummary } from "@/client/routes/messaging";
import { SearchTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";

/** The records that can be opened from search results, by the type of the result. */
export interface SearchResultRecords {
  channel: Task;
  department: Partial<FoundDepartment> & Pick<FoundDepartment, "id" | "name">;
  staff: FoundStaff;
  chattingRecord: PostSearchSummary;
}

export type OpenedTerm = {
  [T in keyof SearchResultRecords]: { type: T; term: string; data: SearchResultRecords[T] };
}[keyof SearchResultRecords];

/** A text that the user searched for, or a search result that the user opened. */
export type RecentSearchTerm = { type: "keyword"; term: string; data?: undefined } | OpenedTerm;

export const receiveTerm = (enterpriseId: Id, term: RecentSearchTerm, append: boolean) => ({
  type: SearchTypes.RECEIVED_SEARCH_TERM,
  data: { enterpriseId, term, append },
});

export const clearTerms = (enterpriseId: Id) => ({
  type: SearchTypes.REMOVE_SEARCH_TERMS,
  data: { enterpriseId },
});

/** Removes the channel from the opened search results. */
export const forgetChannel = (channelId: Id) => ({
  type: SearchTypes.REMOVE_CHANNEL_FROM_SEARCH,
  data: channelId,
});

export type SearchAction = ReturnType<typeof receiveTerm | typeof clearTerms | typeof forgetChannel>;
