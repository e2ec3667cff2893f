import type { GuideItem } from "@/client/routes/system";
import { GuideItemTypes, UserTypes } from "@/constants/actionTypes";
import type { ById } from "@/records/common";

import type { Action } from "../action";
import { arrToIdProfileRecord } from "../dataHelpers";
import {
  changeEntries,
  combineArray,
  combineMaps,
  prependArray,
  reduceNextState,
  removeMapByKeys,
} from "../reducerHelpers";
import type { GuideParams } from "./actions";

export interface GuidesState {
  guideItems: ById<GuideItem>;
  guideItemIdsInCategory: ById<number[]>;
  currentGuideParams: GuideParams | null;
}

const initialState: GuidesState = { guideItems: {}, guideItemIdsInCategory: {}, currentGuideParams: null };

export function reducer(state = initialState, action: Action): GuidesState {
  const next = (changes: Partial<GuidesState>) => reduceNextState({ ...state, ...changes }, state);
  const { guideItems, guideItemIdsInCategory } = state;

  switch (action.type) {
    case GuideItemTypes.RECEIVED_GUIDE_ITEMS:
      return next({
        guideItems: combineMaps(
          guideItems,
          arrToIdProfileRecord(action.guideItems, (item) => item.id),
        ),
      });
    case GuideItemTypes.REMOVED_GUIDE_ITEMS:
      return next({ guideItems: removeMapByKeys(guideItems, action.guideItemIds) });
    case GuideItemTypes.RESET_GUIDE_ITEMS:
      return next({ guideItems: {} });

    case GuideItemTypes.RECEIVED_GUIDE_ITEM_IDS_IN_CATEGORY: {
      const { category, guideItemIds } = action;
      if (!category || !guideItemIds) return state;
      return next({
        guideItemIdsInCategory: changeEntries(guideItemIdsInCategory, [category], (ids) =>
          prependArray(ids, guideItemIds),
        ),
      });
    }
    case GuideItemTypes.ADDED_GUIDE_ITEM_IDS_IN_CATEGORY:
      return next({
        guideItemIdsInCategory: changeEntries(guideItemIdsInCategory, [action.category], (ids) =>
          combineArray(ids, action.guideItemIds),
        ),
      });
    case GuideItemTypes.REMOVED_GUIDE_ITEM_IDS_IN_CATEGORY_BY_CATEGORY:
      return next({ guideItemIdsInCategory: removeMapByKeys(guideItemIdsInCategory, [action.category]) });
    case GuideItemTypes.RESET_GUIDE_ITEM_IDS_IN_CATEGORY:
      return next({ guideItemIdsInCategory: {} });

    case GuideItemTypes.RECEIVED_CURRENT_GUIDE_PARAMS:
      return next({ currentGuideParams: action.currentGuideParams });
    case GuideItemTypes.RESET_CURRENT_GUIDE_PARAMS:
      return next({ currentGuideParams: null });

    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}
