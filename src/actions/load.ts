import type { RequestError } from "@/common/result";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import type { GetState, RootState, Thunk } from "@/store/types";

import { request } from "./request";

/** The loaded data and the actions that store it. */
export type Loaded<T> =
  | { data: T; actions: Action[]; error?: undefined }
  | { error: RequestError; data?: undefined; actions?: undefined };

/**
 * Loads data. When `dispatchNow` is false, the caller dispatches the returned `actions` together with others.
 *
 *     const { actions = [], error } = await dispatch(loadChannels(ids, false));
 *
 * `owner` is the same as in `request`.
 */
export const load =
  <T>(
    dispatchNow: boolean,
    fetch: (getState: GetState) => Promise<T>,
    toActions: (data: T) => Action[],
    owner?: (state: RootState) => string,
  ): Thunk<Promise<Loaded<T>>> =>
  async (dispatch) => {
    const result = await dispatch(
      request(async (guardedDispatch, getState) => {
        const data = await fetch(getState);
        const actions = toActions(data);
        if (dispatchNow && actions.length) guardedDispatch(batchActions(actions));
        return { data, actions };
      }, owner),
    );
    return result.error ? result : result.data;
  };
