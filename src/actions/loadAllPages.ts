import type { Result } from "@/common/result";
import { receivedListRest } from "@/store/list_rests/actions";
import { getListRest } from "@/store/list_rests/reducer";
import type { RootState, Thunk } from "@/store/types";

import { once } from "./request";

interface PagedList<T> {
  /** A name that no other list has. */
  name: string;
  pageSize: number;
  isLoaded: (state: RootState) => boolean;
  /** Loads and stores the page after this id; 0 stands for the first page. */
  loadPage: (after: number) => Thunk<Promise<Result<T[]>>>;
}

/**
 * Loads a list page by page until a short page ends it. After a failure, the next call continues there; a complete list
 * is not loaded again. The position is stored separately, because events also add ids to the list.
 */
export const loadAllPages = <T extends { id: number }>({
  name,
  pageSize,
  isLoaded,
  loadPage,
}: PagedList<T>) =>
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
