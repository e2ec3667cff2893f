import { DAY } from "@/constants/general";
import type { ById, Id, Ms } from "@/records/common";
import type { ObjectiveInfo, ObjectivePlan, ObjectiveTask } from "@/records/objectives";

/** Objective trees, split into the records that the store keeps. */
export interface ObjectiveTreeResult {
  rootObjectiveIds: Id[];
  objectives: Record<Id, ObjectiveInfo>;
  /** Objective id → ordered ids of its children; no entry when the children were not sent. */
  relations: ById<Id[]>;
  objectivePlans: Record<string, ObjectivePlan>;
  objectivePlanIdsInObjective: ById<number[]>;
  objectiveTasks: Record<string, ObjectiveTask>;
  objectiveTaskIdsInObjective: ById<number[]>;
  /** The ids of everybody who is responsible for one of the objectives. */
  adminMemberIds: Id[];
}

export function handleObjectiveTrees(trees: readonly ObjectiveInfo[]): ObjectiveTreeResult {
  const result: ObjectiveTreeResult = {
    rootObjectiveIds: trees.map(({ id }) => id),
    objectives: {},
    relations: {},
    objectivePlans: {},
    objectivePlanIdsInObjective: {},
    objectiveTasks: {},
    objectiveTaskIdsInObjective: {},
    adminMemberIds: [],
  };
  const adminIds = new Set<Id>();
  const visit = ({ children, objective_plans, objective_tasks, ...objective }: ObjectiveInfo) => {
    const { id } = objective;
    children?.forEach(visit);
    const childIds = children?.map((child) => child.id) ?? (objective.children_num ? undefined : []);
    if (childIds) result.relations[id] = childIds;
    result.objectivePlanIdsInObjective[id] = addRecords(result.objectivePlans, objective_plans);
    result.objectiveTaskIdsInObjective[id] = addRecords(result.objectiveTasks, objective_tasks);
    result.objectives[id] = objective;
    objective.admin_ids?.forEach((adminId) => adminIds.add(adminId));
  };
  trees.forEach(visit);
  result.adminMemberIds = [...adminIds];
  return result;
}

function addRecords<T extends { id: number }>(
  map: Record<string, T>,
  records: readonly T[] | null | undefined,
) {
  for (const record of records ?? []) map[record.id] = record;
  return records?.map(({ id }) => id) ?? [];
}

/** Returns a time in the month of `begin_at`: farther west, a month's first moment is still in the month before. */
export const moveIntoFirstMonth = (begin_at: Ms): Ms => begin_at + DAY;

/** Returns a time in the month of `end_at`: farther east, a month's last moment is already in the month after. */
export const moveIntoLastMonth = (end_at: Ms): Ms => end_at - DAY;

/** An objective belongs to the year in which it begins. */
export const getObjectiveYear = ({ begin_at }: Pick<ObjectiveInfo, "begin_at">) =>
  new Date(moveIntoFirstMonth(begin_at)).getFullYear();
