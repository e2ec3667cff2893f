import { createSelector } from "reselect";

import type { Id } from "@/records/common";

import { combineArrays } from "../dataHelpers";
import type { RootState } from "../types";
import { getCurrentUserId } from "../users/selectors";

export const getObjective = (state: RootState, objectiveId: Id) =>
  state.entities.objectives.objectives[objectiveId];

/** Those responsible and the participants. */
export const getObjectiveMemberIds: (state: RootState, objectiveId: Id) => Id[] = createSelector(
  getObjective,
  (objective) => combineArrays(objective?.admin_ids, objective?.participant_ids),
);

export const isObjectiveMember = (state: RootState, objectiveId: Id) =>
  getObjectiveMemberIds(state, objectiveId).includes(getCurrentUserId(state));
