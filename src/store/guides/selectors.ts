import { createSelector } from "reselect";

import { getResultFromMapByIds } from "../dataHelpers";
import type { RootState } from "../types";

/** The items of a category; null until they are loaded. */
export const getGuideItemsByCategory = createSelector(
  (state: RootState) => state.entities.guides.guideItems,
  (state: RootState, category: string) => state.entities.guides.guideItemIdsInCategory[category],
  getResultFromMapByIds,
);
