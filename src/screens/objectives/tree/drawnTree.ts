import { shallowEqual } from "react-redux";
import { createSelector } from "reselect";

import { getNodeChannelIds, type Relations } from "@/domain/relations";
import type { Id } from "@/records/common";
import { getChannelRelations } from "@/store/channels/selectors";
import { getAllObjectives } from "@/store/objectives/selectors";
import type { RootState } from "@/store/types";

/** The key whose children are the roots. */
export const ROOT_KEY = "";

/**
 * Selects the loaded objectives of the tree: key → keys of the children. Returns the same object until one of them
 * changes.
 */
export const makeGetDrawnTree = () =>
  createSelector(
    getChannelRelations,
    getAllObjectives,
    (_: RootState, rootIds: readonly Id[]) => rootIds,
    (relations, objectives, rootIds): Relations => {
      const keys = new Set<Id>();
      for (const id of rootIds) getNodeChannelIds(relations, id, keys);
      const filterLoaded = (ids: readonly Id[]) =>
        (ids.every((id) => objectives[id]) ? ids : ids.filter((id) => objectives[id])) as Id[];
      const tree: Relations = { [ROOT_KEY]: filterLoaded(rootIds) };
      for (const key of keys) if (relations[key]) tree[key] = filterLoaded(relations[key]);
      return tree;
    },
    { memoizeOptions: { resultEqualityCheck: shallowEqual } },
  );
