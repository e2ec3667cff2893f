import type { GuideItem } from "@/client/routes/system";
import { GuideItemTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";

/** The guide that a channel currently shows. */
export interface GuideParams {
  channelId: Id;
  guideItemIds: number[];
  /** The index in `guideItemIds` of the item that is shown. */
  guideIndex: number;
}

export const receivedGuideItems = (guideItems: GuideItem[]) => ({
  type: GuideItemTypes.RECEIVED_GUIDE_ITEMS,
  guideItems,
});

export const removedGuideItems = (guideItemIds: number[]) => ({
  type: GuideItemTypes.REMOVED_GUIDE_ITEMS,
  guideItemIds,
});

export const resetGuideItems = () => ({ type: GuideItemTypes.RESET_GUIDE_ITEMS });

export const receivedGuideItemIdsInCategory = (category: string, guideItemIds: number[]) => ({
  type: GuideItemTypes.RECEIVED_GUIDE_ITEM_IDS_IN_CATEGORY,
  category,
  guideItemIds,
});

export const addedGuideItemIdsInCategory = (category: string, guideItemIds: number[]) => ({
  type: GuideItemTypes.ADDED_GUIDE_ITEM_IDS_IN_CATEGORY,
  category,
  guideItemIds,
});

export const removedGuideItemIdsInCategoryByCategory = (category: string) => ({
  type: GuideItemTypes.REMOVED_GUIDE_ITEM_IDS_IN_CATEGORY_BY_CATEGORY,
  category,
});

export const resetGuideItemIdsInCategory = () => ({
  type: GuideItemTypes.RESET_GUIDE_ITEM_IDS_IN_CATEGORY,
});

export const receivedCurrentGuideParams = (currentGuideParams: GuideParams | null) => ({
  type: GuideItemTypes.RECEIVED_CURRENT_GUIDE_PARAMS,
  currentGuideParams,
});

export const resetCurrentGuideParams = () => ({ type: GuideItemTypes.RESET_CURRENT_GUIDE_PARAMS });

type Creators = typeof import("./actions");

export type GuidesAction = ReturnType<Creators[keyof Creators]>;
