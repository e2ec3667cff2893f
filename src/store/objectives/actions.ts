import { ObjectiveTypes } from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { ObjectiveInfo, ObjectivePlan, ObjectiveTask } from "@/records/objectives";

import { arrToIdBoolRecord, arrToIdProfileRecord } from "../dataHelpers";

/** Changed fields of a stored record. */
type Changes<T extends { id: string | number }> = Partial<T> & Pick<T, "id">;

const byId = <T extends { id: string | number }>(list: T[]) => arrToIdProfileRecord(list, ({ id }) => id);

export const receivedObjectives = (objectives: ById<ObjectiveInfo>) => ({
  type: ObjectiveTypes.RECEIVED_OBJECTIVES,
  objectives,
});

export const receivedObjectiveList = (list: ObjectiveInfo[]) => receivedObjectives(byId(list));

export const updatedObjectives = (objectives: ById<Partial<ObjectiveInfo>>) => ({
  type: ObjectiveTypes.UPDATED_OBJECTIVES,
  objectives,
});

export const updatedObjectiveList = (list: Changes<ObjectiveInfo>[]) => updatedObjectives(byId(list));

export const countedObjectiveChildren = (parentId: Id, children_num: number) =>
  updatedObjectives({ [parentId]: { children_num, leaf: !children_num } });

/** Adds 1 to the number of children of each objective. */
export const increaseObjectivesChildrenNum = (objectiveIds: Id[]) => ({
  type: ObjectiveTypes.INCREASE_OBJECTIVES_CHILDREN_NUM,
  objectiveIds,
});

export const removedObjectives = (objectiveIds: Id[]) => ({
  type: ObjectiveTypes.REMOVED_OBJECTIVES,
  objectiveIds,
});

export const resetObjectives = () => ({ type: ObjectiveTypes.RESET_OBJECTIVES });

export const receivedObjectiveIdsInYear = (year: number | string, rootObjectiveIds: Id[]) => ({
  type: ObjectiveTypes.RECEIVED_OBJECTIVE_IDS_IN_YEAR,
  year,
  rootObjectiveIds,
});

export const updatedObjectiveIdsInYear = (yearToObjectiveIds: ById<Id[]>) => ({
  type: ObjectiveTypes.UPDATED_OBJECTIVE_IDS_IN_YEAR,
  yearToObjectiveIds,
});

export const removedObjectiveIdsInYearByObjectiveIdMap = (idMap: Record<Id, true>) => ({
  type: ObjectiveTypes.REMOVED_OBJECTIVE_IDS_IN_YEAR_BY_OBJECTIVE_ID_MAP,
  objectiveIds: idMap,
});

export const removedObjectiveIdsInYearByObjectiveIdList = (ids: Id[]) =>
  removedObjectiveIdsInYearByObjectiveIdMap(arrToIdBoolRecord(ids));

export const resetObjectiveIdsInYear = () => ({ type: ObjectiveTypes.RESET_OBJECTIVE_IDS_IN_YEAR });

export const receivedObjectivePlans = (plans: ById<ObjectivePlan>) => ({
  type: ObjectiveTypes.RECEIVED_OBJECTIVE_PLANS,
  objectivePlans: plans,
});

export const updatedObjectivePlans = (objectivePlanMap: ById<Partial<ObjectivePlan>>) => ({
  type: ObjectiveTypes.UPDATED_OBJECTIVE_PLANS,
  objectivePlanMap,
});

export const updatedObjectivePlanList = (list: Changes<ObjectivePlan>[]) => updatedObjectivePlans(byId(list));

export const removedObjectivePlans = (objectivePlanIds: number[]) => ({
  type: ObjectiveTypes.REMOVED_OBJECTIVE_PLANS,
  objectivePlanIds,
});

export const resetObjectivePlans = () => ({ type: ObjectiveTypes.RESET_OBJECTIVE_PLANS });

export const receivedObjectivePlanIdsInObjective = (map: ById<number[]>) => ({
  type: ObjectiveTypes.RECEIVED_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE,
  objectivePlanIdsInObjective: map,
});

export const updatedObjectivePlanIdsInObjective = (map: ById<number[]>) => ({
  type: ObjectiveTypes.UPDATED_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE,
  objectivePlanIdsInObjective: map,
});

export const removedObjectivePlanIdsInObjective = (objectiveIds: Id[]) => ({
  type: ObjectiveTypes.REMOVED_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE,
  objectiveIds,
});

export const removedObjectivePlanIdsInObjectiveByObjectivePlanIdMap = (
  objectivePlanIdMap: Record<string, true>,
) => ({
  type: ObjectiveTypes.REMOVED_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE_BY_OBJECTIVE_PLAN_ID_MAP,
  objectivePlanIdMap,
});

export const removedObjectivePlanIdsInObjectiveByObjectivePlanIds = (objectivePlanIds: number[]) =>
  removedObjectivePlanIdsInObjectiveByObjectivePlanIdMap(arrToIdBoolRecord(objectivePlanIds));

export const resetObjectivePlanIdsInObjective = () => ({
  type: ObjectiveTypes.RESET_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE,
});

export const receivedObjectiveTasks = (links: ById<ObjectiveTask>) => ({
  type: ObjectiveTypes.RECEIVED_OBJECTIVE_TASKS,
  objectiveTasks: links,
});

export const updatedObjectiveTasks = (links: ById<Partial<ObjectiveTask>>) => ({
  type: ObjectiveTypes.UPDATED_OBJECTIVE_TASKS,
  objectiveTasks: links,
});

export const updatedObjectiveTaskList = (list: Changes<ObjectiveTask>[]) => updatedObjectiveTasks(byId(list));

export const removedObjectiveTasks = (ids: number[]) => ({
  type: ObjectiveTypes.REMOVED_OBJECTIVE_TASKS,
  ids,
});

export const resetObjectiveTasks = () => ({ type: ObjectiveTypes.RESET_OBJECTIVE_TASKS });

export const receivedObjectiveTaskIdsInObjective = (map: ById<number[]>) => ({
  type: ObjectiveTypes.RECEIVED_OBJECTIVE_TASK_IDS_IN_OBJECTIVE,
  objectiveTaskIdsInObjective: map,
});

export const removedObjectiveTaskIdsInObjective = (objectiveIds: Id[]) => ({
  type: ObjectiveTypes.REMOVED_OBJECTIVE_TASK_IDS_IN_OBJECTIVE,
  objectiveIds,
});

export const resetObjectiveTaskIdsInObjective = () => ({
  type: ObjectiveTypes.RESET_OBJECTIVE_TASK_IDS_IN_OBJECTIVE,
});

export const receivedObjectiveTaskIdsInTask = (map: ById<number[]>) => ({
  type: ObjectiveTypes.RECEIVED_OBJECTIVE_TASK_IDS_IN_TASK,
  objectiveTaskIdsInTask: map,
});

export const removedObjectiveTaskIdsInTask = (taskIds: Id[]) => ({
  type: ObjectiveTypes.REMOVED_OBJECTIVE_TASK_IDS_IN_TASK,
  taskIds,
});

export const resetObjectiveTaskIdsInTask = () => ({
  type: ObjectiveTypes.RESET_OBJECTIVE_TASK_IDS_IN_TASK,
});

type Creators = typeof import("./actions");

export type ObjectivesAction = ReturnType<Creators[keyof Creators]>;
