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

/** The tips and videos of a category. */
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

/** The user has seen it. */
export const ackGuideItem = (category: string, code: string) =>
  handleGuideItem(category, code, GuideItemStatus.Ack);

/** The user does not want to see it. */
export const ignoreGuideItem = (category: string, code: string) =>
  handleGuideItem(category, code, GuideItemStatus.Ignore);

/** Asks for today's tips. Whatever their category, the time is kept under that of the web. */
export const triggerGuideItemPush = (category: string) =>
  request(async (dispatch, getState) => {
    const reply = await Client1.triggerGuideItemPush(getCurrentEnterpriseId(getState()), category);
    const pushes = { [GuideItemCategory.WebTips]: getTodayTimeStampOfZero() };
    dispatch(receivedGuidePushes(getCurrentUserId(getState()), pushes));
    return reply;
  }, getCurrentUserId);
