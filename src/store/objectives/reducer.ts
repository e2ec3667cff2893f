import { EnterpriseTypes, ObjectiveTypes, UserTypes } from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { ObjectiveInfo, ObjectivePlan, ObjectiveTask } from "@/records/objectives";

import type { Action } from "../action";
import { duplicateArray } from "../dataHelpers";
import { EMPTY, fillChanges, fillRecords } from "../fillRecords";
import {
  changeEntries,
  combineMaps,
  reduceNextState,
  removeMapArrayByIdMap,
  removeMapByKeys,
  updateArrayMapByMap,
  updateProfileMapByMap,
} from "../reducerHelpers";

/** All lists keep the order in which they were received. */
export interface ObjectivesState {
  objectives: ById<ObjectiveInfo>;
  /** Year → ids of its root objectives; no entry until the year is loaded. */
  objectiveIdsInYear: ById<Id[]>;
  objectivePlans: ById<ObjectivePlan>;
  objectivePlanIdsInObjective: ById<number[]>;
  /** The links between objectives and tasks. */
  objectiveTasks: ById<ObjectiveTask>;
  objectiveTaskIdsInObjective: ById<number[]>;
  objectiveTaskIdsInTask: ById<number[]>;
}

const initialState: ObjectivesState = {
  objectives: {},
  objectiveIdsInYear: {},
  objectivePlans: {},
  objectivePlanIdsInObjective: {},
  objectiveTasks: {},
  objectiveTaskIdsInObjective: {},
  objectiveTaskIdsInTask: {},
};

export function reducer(state = initialState, action: Action): ObjectivesState {
  const next = (changes: Partial<ObjectivesState>) => reduceNextState({ ...state, ...changes }, state);
  const {
    objectives,
    objectiveIdsInYear,
    objectivePlans,
    objectivePlanIdsInObjective,
    objectiveTasks,
    objectiveTaskIdsInObjective,
    objectiveTaskIdsInTask,
  } = state;

  switch (action.type) {
    case ObjectiveTypes.RECEIVED_OBJECTIVES:
      return next({ objectives: combineMaps(objectives, fillRecords(action.objectives, EMPTY.objective)) });
    case ObjectiveTypes.UPDATED_OBJECTIVES:
      return next({
        objectives: updateProfileMapByMap(
          objectives,
          fillRecords(action.objectives, EMPTY.objective, fillChanges),
        ),
      });
    case ObjectiveTypes.INCREASE_OBJECTIVES_CHILDREN_NUM:
      return next({
        objectives: changeEntries(
          objectives,
          duplicateArray(action.objectiveIds ?? []),
          (objective) => objective && { ...objective, children_num: (objective.children_num || 0) + 1 },
        ),
      });
    case ObjectiveTypes.REMOVED_OBJECTIVES:
      return next({ objectives: removeMapByKeys(objectives, action.objectiveIds) });
    case ObjectiveTypes.RESET_OBJECTIVES:
      return next({ objectives: {} });

    case ObjectiveTypes.RECEIVED_OBJECTIVE_IDS_IN_YEAR: {
      const { year, rootObjectiveIds } = action;
      if (!year || !rootObjectiveIds) return state;
      return next({ objectiveIdsInYear: { ...objectiveIdsInYear, [year]: rootObjectiveIds } });
    }
    case ObjectiveTypes.UPDATED_OBJECTIVE_IDS_IN_YEAR:
      return next({ objectiveIdsInYear: updateArrayMapByMap(objectiveIdsInYear, action.yearToObjectiveIds) });
    case ObjectiveTypes.REMOVED_OBJECTIVE_IDS_IN_YEAR_BY_OBJECTIVE_ID_MAP:
      return next({ objectiveIdsInYear: removeMapArrayByIdMap(objectiveIdsInYear, action.objectiveIds) });
    case ObjectiveTypes.RESET_OBJECTIVE_IDS_IN_YEAR:
      return next({ objectiveIdsInYear: {} });

    case ObjectiveTypes.RECEIVED_OBJECTIVE_PLANS:
      return next({
        objectivePlans: combineMaps(objectivePlans, fillRecords(action.objectivePlans, EMPTY.plan)),
      });
    case ObjectiveTypes.UPDATED_OBJECTIVE_PLANS:
      return next({
        objectivePlans: updateProfileMapByMap(
          objectivePlans,
          fillRecords(action.objectivePlanMap, EMPTY.plan, fillChanges),
        ),
      });
    case ObjectiveTypes.REMOVED_OBJECTIVE_PLANS:
      return next({ objectivePlans: removeMapByKeys(objectivePlans, action.objectivePlanIds) });
    case ObjectiveTypes.RESET_OBJECTIVE_PLANS:
      return next({ objectivePlans: {} });

    case ObjectiveTypes.RECEIVED_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE:
      return next({
        objectivePlanIdsInObjective: combineMaps(
          objectivePlanIdsInObjective,
          action.objectivePlanIdsInObjective,
        ),
      });
    case ObjectiveTypes.UPDATED_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE:
      return next({
        objectivePlanIdsInObjective: updateArrayMapByMap(
          objectivePlanIdsInObjective,
          action.objectivePlanIdsInObjective,
        ),
      });
    case ObjectiveTypes.REMOVED_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE:
      return next({
        objectivePlanIdsInObjective: removeMapByKeys(objectivePlanIdsInObjective, action.objectiveIds),
      });
    case ObjectiveTypes.REMOVED_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE_BY_OBJECTIVE_PLAN_ID_MAP:
      return next({
        objectivePlanIdsInObjective: removeMapArrayByIdMap(
          objectivePlanIdsInObjective,
          action.objectivePlanIdMap,
        ),
      });
    case ObjectiveTypes.RESET_OBJECTIVE_PLAN_IDS_IN_OBJECTIVE:
      return next({ objectivePlanIdsInObjective: {} });

    case ObjectiveTypes.RECEIVED_OBJECTIVE_TASKS:
      return next({ objectiveTasks: combineMaps(objectiveTasks, action.objectiveTasks) });
    case ObjectiveTypes.UPDATED_OBJECTIVE_TASKS:
      return next({ objectiveTasks: updateProfileMapByMap(objectiveTasks, action.objectiveTasks) });
    case ObjectiveTypes.REMOVED_OBJECTIVE_TASKS:
      return next({ objectiveTasks: removeMapByKeys(objectiveTasks, action.ids) });
    case ObjectiveTypes.RESET_OBJECTIVE_TASKS:
      return next({ objectiveTasks: {} });

    case ObjectiveTypes.RECEIVED_OBJECTIVE_TASK_IDS_IN_OBJECTIVE:
      return next({
        objectiveTaskIdsInObjective: combineMaps(
          objectiveTaskIdsInObjective,
          action.objectiveTaskIdsInObjective,
        ),
      });
    case ObjectiveTypes.REMOVED_OBJECTIVE_TASK_IDS_IN_OBJECTIVE:
      return next({
        objectiveTaskIdsInObjective: removeMapByKeys(objectiveTaskIdsInObjective, action.objectiveIds),
      });
    case ObjectiveTypes.RESET_OBJECTIVE_TASK_IDS_IN_OBJECTIVE:
      return next({ objectiveTaskIdsInObjective: {} });

    case ObjectiveTypes.RECEIVED_OBJECTIVE_TASK_IDS_IN_TASK:
      return next({
        objectiveTaskIdsInTask: combineMaps(objectiveTaskIdsInTask, action.objectiveTaskIdsInTask),
      });
    case ObjectiveTypes.REMOVED_OBJECTIVE_TASK_IDS_IN_TASK:
      return next({ objectiveTaskIdsInTask: removeMapByKeys(objectiveTaskIdsInTask, action.taskIds) });
    case ObjectiveTypes.RESET_OBJECTIVE_TASK_IDS_IN_TASK:
      return next({ objectiveTaskIdsInTask: {} });

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}
