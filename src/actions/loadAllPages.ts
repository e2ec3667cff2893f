import type { Result } from "@/common/result";
import { receivedListRest } from "@/store/list_rests/actions";
import { getListRest } from "@/store/list_rests/reducer";
import type { RootState, Thunk } from "@/store/types";

import { once } from "./request";

interface WholeList<T> {
  /** Names the list among all. */
  name: string;
  pageSize: number;
  isLoaded: (state: RootState) => boolean;
  /** Stores the page that follows this id, 0 for the first. */
  loadPage: (after: number) => Thunk<Promise<Result<T[]>>>;
}

/**
 * Loads a list page by page until a short one ends it; what has broken off goes on from there the next time. A list
 * that is whole is left alone. The last id in the store doesn't tell where to go on: events add to it.
 */
export const loadAllPages = <T extends { id: number }>({
  name,
  pageSize,
  isLoaded,
  loadPage,
}: WholeList<T>) =>
  once(name, (async (dispatch, getState) => {
    const state = getState();
    let after = isLoaded(state) ? getListRest(state, name) : 0;
    while (after !== undefined) {
      const { data: page, error } = await dispatch(loadPage(after));
      if (error) return { error };
      after = page.length < pageSize ? undefined : page.at(-1)!.id;
      dispatch(receivedListRest(name, after));
    }
    return { data: true };
  }) satisfies Thunk<Promise<Result<true>>>);
