import { loadGuideItems } from "@/actions/system/guides";
import { Guides, WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import { receivedCurrentGuideParams } from "@/store/guides/actions";
import { getGuideItemsByCategory } from "@/store/guides/selectors";
import type { Thunk } from "@/store/types";
import { getCurrentUserProfileProps } from "@/store/users/selectors";

import type { EventFamily, WebsocketMessage } from "../eventFamily";

/** Shows the introduction in a new demonstration channel, unless the user has already seen it. */
const handleGuideDemoCreated =
  ({ data: { channel_id } }: WebsocketMessage<{ channel_id?: Id }>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const category = Guides.GuideItemCategory.WebVideo;
    const { latest_guide_version, guide_categories } = getCurrentUserProfileProps(getState());
    if (!channel_id || latest_guide_version || guide_categories?.includes(category)) return;

    const stored = getGuideItemsByCategory(getState(), category);
    const items = stored?.length ? stored : (await dispatch(loadGuideItems(category))).data;
    if (!items?.length) return;
    const guideItemIds = items.map(({ id }) => id);
    dispatch(receivedCurrentGuideParams({ channelId: channel_id, guideItemIds, guideIndex: 0 }));
  };

export const guideEvents: EventFamily = {
  [WebsocketEvents.GUIDE_DEMO_CREATED]: { handle: handleGuideDemoCreated },
};
