import { useCallback } from "react";

import { addSearchTerm } from "@/actions/messaging/search";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch } from "@/store/hooks";
import type { RecentSearchTerm } from "@/store/search/actions";

/** Remembers what was searched for or opened: before what is known, or with `append` after it. */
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
