import { AppEventBus } from "@/common/appEventBus";
import { UserTypes } from "@/constants/actionTypes";
import { NavigationTypes } from "@/constants/views";

import type { Action } from "../action";

/** Holds nothing: it tells the navigation of a logout, once the whole state has followed it. */
export function reducer(state = "", action: Action): string {
  if (action.type === UserTypes.LOGOUT_SUCCESS) {
    setTimeout(() => AppEventBus.emit(NavigationTypes.NAVIGATION_RESET), 0);
  }
  return state;
}
