import type { Id } from "@/records/common";

import type { RootState } from "../types";
import type { RecentSearchTerm } from "./actions";

const noTerms: RecentSearchTerm[] = [];

export const getRecentTerms = (state: RootState, enterpriseId: Id) =>
  state.entities.search.recent[enterpriseId] ?? noTerms;
