import { Client1 } from "@/client/client1";
import { getTodayTimeStampOfZero } from "@/common/time";
import { Guides } from "@/constants/domain";
import { batchActions } from "@/store/batchActions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedGuideItemIdsInCategory, receivedGuideItems } from "@/store/guides/actions";
import { receivedGuideCategory, receivedGuidePushes } from "@/store/users/actions";
import { getCurrentUserId } from "@/store/users/selectors";

import { request } from "../request";

const { GuideItemCategory, GuideItemStatus } = Guides;

/** Loads the tips and videos of a category. */
export const loadGuideItems = (category: string) =>
  request(async (dispatch) => {
    const items = await Client1.loadGuideItems(category);
    const ids = items.map(({ id }) => id);
    dispatch(batchActions([receivedGuideItems(items), receivedGuideItemIdsInCategory(category, ids)]));
    return items;
  }, getCurrentUserId);

const handleGuideItem = (category: string, code: string, status: keyof typeof GuideItemStatus) =>
  request(async (dispatch, getState) => {
    const reply = await Client1.handleGuideItem(category, code, status);
    dispatch(receivedGuideCategory(getCurrentUserId(getState()), category));
    return reply;
  }, getCurrentUserId);

/** Marks an item that the user has seen. */
export const ackGuideItem = (category: string, code: string) =>
  handleGuideItem(category, code, GuideItemStatus.Ack);

/** Marks an item that the user does not want to see. */
export const ignoreGuideItem = (category: string, code: string) =>
  handleGuideItem(category, code, GuideItemStatus.Ignore);

/** Requests today's tips. The day of the request is always stored under `WebTips`, whatever the category. */
export const triggerGuideItemPush = (category: string) =>
  request(async (dispatch, getState) => {
    const reply = await Client1.triggerGuideItemPush(getCurrentEnterpriseId(getState()), category);
    const pushes = { [GuideItemCategory.WebTips]: getTodayTimeStampOfZero() };
    dispatch(receivedGuidePushes(getCurrentUserId(getState()), pushes));
    return reply;
  }, getCurrentUserId);
