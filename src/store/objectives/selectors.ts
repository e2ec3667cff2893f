import { createSelector } from "reselect";

import { getPlanError } from "@/domain/objectivePlans";
import type { Id } from "@/records/common";

import { getChannelRelationsByParentId } from "../channels/selectors";
import { combineArrays, getResultFromMapByIds } from "../dataHelpers";
import { stableListOptions } from "../stableListOptions";
import type { RootState } from "../types";
import { getCurrentUserId } from "../users/selectors";

const slice = (state: RootState) => state.entities.objectives;
const idsArgument = (_: RootState, ids: Id[] | null | undefined) => ids;

export const getAllObjectives = (state: RootState) => slice(state).objectives;
export const getObjective = (state: RootState, objectiveId: Id) => getAllObjectives(state)[objectiveId];

export const makeGetObjectivesByIds = () =>
  createSelector(getAllObjectives, idsArgument, getResultFromMapByIds, stableListOptions);

/** The root objectives by year; undefined for a year that is not loaded. */
export const getObjectiveIdsInYear = (state: RootState) => slice(state).objectiveIdsInYear;
export const getYearObjectiveIds = (state: RootState, year: number | string) =>
  getObjectiveIdsInYear(state)[year];

export const getObjectivePlans = (state: RootState) => slice(state).objectivePlans;
export const getObjectivePlansById = (state: RootState, planId: number) => getObjectivePlans(state)[planId];

export const getObjectivePlanIdsInObjective = (state: RootState) => slice(state).objectivePlanIdsInObjective;
export const getObjectivePlanIds = (state: RootState, objectiveId: Id) =>
  getObjectivePlanIdsInObjective(state)[objectiveId];

/** An objective's plans in the order of the service; null until they are loaded. */
export const makeGetObjectivePlans = () =>
  createSelector(getObjectivePlans, getObjectivePlanIds, getResultFromMapByIds, stableListOptions);

/** The links between objectives and tasks. */
export const getObjectiveTasks = (state: RootState) => slice(state).objectiveTasks;
export const getObjectiveTask = (state: RootState, linkId: number) => getObjectiveTasks(state)[linkId];

export const getObjectiveTaskIdsInObjective = (state: RootState, objectiveId: Id) =>
  slice(state).objectiveTaskIdsInObjective[objectiveId];
export const getObjectiveTaskIdsInTask = (state: RootState, taskId: Id) =>
  slice(state).objectiveTaskIdsInTask[taskId];

/** An objective's links to tasks; null until they are loaded. */
export const makeGetObjectiveTasksByObjectiveId = () =>
  createSelector(getObjectiveTasks, getObjectiveTaskIdsInObjective, getResultFromMapByIds, stableListOptions);

/** The ids of the tasks that are linked to an objective. */
export const makeRelevancyTaskIdsByObjectiveId = () =>
  createSelector(
    makeGetObjectiveTasksByObjectiveId(),
    (links) => links?.map(({ task_id }) => task_id) ?? null,
    stableListOptions,
  );

/** The people responsible for an objective and its participants. */
export const getObjectiveMemberIds: (state: RootState, objectiveId: Id) => Id[] = createSelector(
  getObjective,
  (objective) => combineArrays(objective?.admin_ids, objective?.participant_ids),
);

export const isObjectiveMember = (state: RootState, objectiveId: Id) => {
  const objective = getObjective(state, objectiveId);
  const userId = getCurrentUserId(state);
  return !!(objective?.admin_ids?.includes(userId) || objective?.participant_ids?.includes(userId));
};

/** Whether the objective sums up the value of at least one of its children. */
export const hasAggregatingChild = (state: RootState, objectiveId: Id) =>
  !!getChannelRelationsByParentId(state, objectiveId)?.some((id) => getObjective(state, id)?.aggregate);

/** Returns the error messages for the rows of the objective's plan. */
export function getPlanErrors(state: RootState, objectiveId: Id): string[] {
  const objective = getObjective(state, objectiveId);
  const plans = getResultFromMapByIds(getObjectivePlans(state), getObjectivePlanIds(state, objectiveId));
  if (!objective || !plans) return [];
  const isSum = !objective.leaf && hasAggregatingChild(state, objectiveId);
  return plans.map((plan, i) => getPlanError(plan, plans[i - 1], objective, isSum)).filter(Boolean);
}
