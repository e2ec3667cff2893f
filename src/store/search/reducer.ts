import { SearchTypes, UserTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";

import type { Action } from "../action";
import { changeEntries } from "../reducerHelpers";
import type { RecentSearchTerm } from "./actions";

export interface SearchState {
  /** The recent terms by enterprise id. */
  recent: Record<Id, RecentSearchTerm[] | undefined>;
}

const initialState: SearchState = { recent: {} };

export function reducer(state = initialState, action: Action): SearchState {
  switch (action.type) {
    case SearchTypes.RECEIVED_SEARCH_TERM: {
      const { enterpriseId, term, append } = action.data;
      const known = state.recent[enterpriseId] ?? [];
      if (known.some((other) => other.type === term.type && other.term === term.term)) return state;
      return { recent: { ...state.recent, [enterpriseId]: append ? [...known, term] : [term, ...known] } };
    }
    case SearchTypes.REMOVE_SEARCH_TERMS: {
      const { enterpriseId } = action.data;
      const known = state.recent[enterpriseId];
      const opened = known?.filter((term) => term.type !== "keyword");
      if (opened?.length === known?.length) return state;
      return { recent: { ...state.recent, [enterpriseId]: opened } };
    }
    case SearchTypes.REMOVE_CHANNEL_FROM_SEARCH: {
      const isOther = (term: RecentSearchTerm) => getChannelId(term) !== action.data;
      return {
        recent: changeEntries(state.recent, Object.keys(state.recent), (terms) => terms?.filter(isOther)),
      };
    }
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

const getChannelId = ({ type, data }: RecentSearchTerm) =>
  type === "channel" ? data?.id : type === "chattingRecord" ? data?.channel_id : undefined;
