import { useCallback } from "react";

import { addSearchTerm } from "@/actions/messaging/search";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch } from "@/store/hooks";
import type { RecentSearchTerm } from "@/store/search/actions";

/** Returns a callback that adds an entry to the start of the recent searches, or to their end with `append`. */
export function useAddSearchTerm(append: boolean) {
  const dispatch = useDispatch();
  return useCallback(
    (entry: RecentSearchTerm) =>
      void dispatch((_, getState) =>
        dispatch(addSearchTerm(getCurrentEnterpriseId(getState()), entry, append)),
      ),
    [dispatch, append],
  );
}
