import { createSelector } from "reselect";

import { getResultFromMapByIds } from "../dataHelpers";
import type { RootState } from "../types";

export const getOrderedCommands = createSelector(
  (state: RootState) => state.entities.commands.commands,
  (state: RootState) => state.entities.commands.orderedCommandKeys,
  (commands, keys) => getResultFromMapByIds(commands, keys) ?? [],
);
