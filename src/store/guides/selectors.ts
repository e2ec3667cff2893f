import { createSelector } from "reselect";

import { getResultFromMapByIds } from "../dataHelpers";
import type { RootState } from "../types";

/** Null until the category is loaded. */
export const getGuideItemsByCategory = createSelector(
  (state: RootState) => state.entities.guides.guideItems,
  (state: RootState, category: string) => state.entities.guides.guideItemIdsInCategory[category],
  getResultFromMapByIds,
);
