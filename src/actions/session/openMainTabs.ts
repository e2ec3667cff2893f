import { COLLABORATION_TAB, gotoTargetTab, resetToChannelList } from "@/navigation/helpers";
import type { Thunk } from "@/store/types";
import { setFirstRegistered } from "@/store/views/actions";
import { isFirstRegistered } from "@/store/views/selectors";

/** Opens the main screen. Users who have just signed up start on the collaboration tab. */
export const openMainTabs = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  await resetToChannelList();
  if (!isFirstRegistered(getState())) return;
  gotoTargetTab(COLLABORATION_TAB);
  dispatch(setFirstRegistered(false));
};
