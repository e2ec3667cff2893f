import { Client1 } from "@/client/client1";
import type { RequestError, Result } from "@/common/result";
import { getYearBeginTimestamp, getYearEndTimestamp } from "@/common/time";
import { MINUTE } from "@/constants/general";
import { sliceObjectivePlans } from "@/domain/objectivePlans";
import { getObjectiveYear, handleObjectiveTrees, type ObjectiveTreeResult } from "@/domain/objectiveTrees";
import type { Id, Ms } from "@/records/common";
import type { ObjectiveInfo, ObjectivePlan } from "@/records/objectives";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { receivedChannelRelations, receivedParentIdsInChannel } from "@/store/channels/actions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import * as actions from "@/store/objectives/actions";
import { getAllObjectives, getObjective } from "@/store/objectives/selectors";
import type { Dispatch, GetState, Thunk } from "@/store/types";
import { receivedObjectiveExprRefs } from "@/store/views/actions";

import { makeKeyedCreator } from "../makeIdempotentCreator";
import { loadStaffViewsIfNeed } from "../organisation/staffs";
import { ask, fetchUntilStable, change, removal, request } from "../request";

// ---- loading

/** Returns the actions that store the trees. */
const saveObjectiveTrees = (trees: ObjectiveTreeResult): Action[] => [
  actions.receivedObjectives(trees.objectives),
  receivedChannelRelations(trees.relations),
  actions.receivedObjectivePlans(trees.objectivePlans),
  actions.receivedObjectivePlanIdsInObjective(trees.objectivePlanIdsInObjective),
  actions.receivedObjectiveTasks(trees.objectiveTasks),
  actions.receivedObjectiveTaskIdsInObjective(trees.objectiveTaskIdsInObjective),
];

function storeObjectiveTrees(
  dispatch: Dispatch,
  nodes: ObjectiveInfo[],
  getMoreActions: (trees: ObjectiveTreeResult) => Action[] = () => [],
) {
  const trees = handleObjectiveTrees(nodes);
  dispatch(batchActions([...saveObjectiveTrees(trees), ...getMoreActions(trees)]));
  void dispatch(loadStaffViewsIfNeed(trees.adminMemberIds));
  return trees;
}

const fetchStableObjectives = <T>(getState: GetState, fetch: () => Promise<T>) =>
  fetchUntilStable(() => getState().entities.objectives, fetch);

export const loadObjectiveByYear = (year: number) =>
  request(async (dispatch, getState) => {
    const [from, to] = [getYearBeginTimestamp(year), getYearEndTimestamp(year)];
    const enterpriseId = getCurrentEnterpriseId(getState());
    const reply = await fetchStableObjectives(getState, () =>
      Client1.loadObjectiveBetweenTime(enterpriseId, from, to),
    );
    return storeObjectiveTrees(dispatch, reply, ({ rootObjectiveIds }) => [
      actions.receivedObjectiveIdsInYear(year, rootObjectiveIds),
    ]);
  });

export const loadObjectiveTree = (objectiveId: Id) =>
  request(async (dispatch, getState) => {
    const tree = await fetchStableObjectives(getState, () => Client1.loadObjectiveTree(objectiveId));
    return storeObjectiveTrees(dispatch, tree ? [tree] : []);
  });

export const loadObjectiveChildren = (objectiveId: Id) =>
  request(async (dispatch, getState) => {
    const children = await fetchStableObjectives(getState, () => Client1.loadObjectiveChildren(objectiveId));
    return storeObjectiveTrees(dispatch, children, ({ rootObjectiveIds: ids }) => [
      receivedChannelRelations({ [objectiveId]: ids }),
      actions.countedObjectiveChildren(objectiveId, ids.length),
    ]);
  });

/** Loads objectives, and stores those that the user may see. Their stored plans and linked tasks don't change. */
export const loadObjectiveDetails = (objectiveIds: Id[]) =>
  request(async (dispatch, getState) => {
    const reply = await Client1.loadObjectiveDetails(getCurrentEnterpriseId(getState()), objectiveIds);
    const visibleTrees = handleObjectiveTrees(reply.filter((objective) => !objective.no_view_auth));
    dispatch(
      batchActions([
        actions.receivedObjectives(visibleTrees.objectives),
        receivedChannelRelations(visibleTrees.relations),
      ]),
    );
    void dispatch(loadStaffViewsIfNeed(visibleTrees.adminMemberIds));
    return reply;
  });

export const loadObjectiveDetail = (objectiveId: Id) => loadObjectiveDetails([objectiveId]);

/** Returns the stored objective, or loads it. Without permission, it has `no_view_auth` and is not stored. */
export const loadObjectiveIfNeed = (objectiveId: Id) =>
  request(async (dispatch, getState): Promise<ObjectiveInfo | undefined> => {
    const stored = getObjective(getState(), objectiveId);
    if (stored) return stored;
    const { data, error } = await dispatch(loadObjectiveDetails([objectiveId]));
    if (error) throw error;
    return data[0];
  });

/** Loads the objectives above this one. They are stored only when the user may see all of them. */
export const loadObjectiveParents = (objectiveId: Id) =>
  request(async (dispatch, getState) => {
    const parents = await Client1.loadObjectiveParents(objectiveId);
    if (parents.some(({ no_view_auth }) => no_view_auth)) return parents;
    const isNew = ({ id }: ObjectiveInfo) => !getObjective(getState(), id);
    dispatch(
      batchActions([
        actions.receivedObjectiveList(parents.filter(isNew)),
        receivedParentIdsInChannel({ [objectiveId]: parents.map(({ id }) => id) }),
      ]),
    );
    return parents;
  });

/** Loads the objectives and tasks that the objective's formula refers to, without storing them. */
export const getObjectiveExprRefs = (objectiveId: Id) => ask(() => Client1.getObjectiveExprRefs(objectiveId));

/** Like `getObjectiveExprRefs`, but stores the result. */
export const loadAndCacheObjectiveExprRefs = (objectiveId: Id) =>
  request(async (dispatch) => {
    const refs = await Client1.getObjectiveExprRefs(objectiveId);
    dispatch(receivedObjectiveExprRefs({ [objectiveId]: refs }));
    const tasks = refs.filter(({ type }) => type === "Task");
    void dispatch(loadStaffViewsIfNeed([...new Set(tasks.flatMap(({ admin_ids }) => admin_ids ?? []))]));
    return refs;
  });

export const checkObjectivesExist = () => ask((enterpriseId) => Client1.checkObjectivesExist(enterpriseId));

export const loadObjectiveComputedInfos = (objectiveIds: Id[]) =>
  ask((enterpriseId) => Client1.loadObjectiveComputedInfos(enterpriseId, objectiveIds));

/** Whether a formula refers to this objective or task. */
export const getObjectiveCalcReferencedStatus = (id: Id) =>
  ask(() => Client1.getObjectiveCalcReferencedStatus(id));

// ---- changes: the store is updated when an event reports the objective

type NewObjective = Pick<ObjectiveInfo, "name" | "enterprise_id" | "begin_at" | "end_at" | "unit">;

const create = makeKeyedCreator<NewObjective, ObjectiveInfo>();

/** Creates an objective once, even if the response is lost. It follows its sibling `previousId`, or comes last. */
export const createObjective = (
  objective: NewObjective,
  adminMemberId: Id,
  parentIds: Id[],
  previousId?: Id,
): Thunk<Promise<Result<ObjectiveInfo>>> =>
  create(JSON.stringify([objective, adminMemberId, parentIds]), objective, {
    send: () => ask(() => Client1.createObjective(objective, adminMemberId, parentIds, previousId)),
    loadNewest: () => loadSiblings(objective, parentIds[0]),
    isMade: (made, { name }) => made.name === name && made.admin_ids.includes(adminMemberId),
    getKnown: getAllObjectives,
    remove: ({ id }) => deleteObjective(id),
  });

const loadSiblings = (objective: NewObjective, parentId: Id | undefined) =>
  request(async (dispatch) => {
    const load = parentId
      ? loadObjectiveChildren(parentId)
      : loadObjectiveByYear(getObjectiveYear(objective));
    const { data, error } = await dispatch(load);
    if (error) throw error;
    return data.rootObjectiveIds.map((id) => data.objectives[id]!);
  });

const changeObjective = <T>(objectiveId: Id, send: () => Promise<T>) =>
  change(`objectives/${objectiveId}`, send);

export const modifyObjective = (objectiveId: Id, changes: Parameters<typeof Client1.modifyObjective>[1]) =>
  changeObjective(objectiveId, () => Client1.modifyObjective(objectiveId, changes));

export const modifyObjectiveBeginEndAt = (
  objectiveId: Id,
  dates: Parameters<typeof Client1.modifyObjectiveBeginEndAt>[1],
) => changeObjective(objectiveId, () => Client1.modifyObjectiveBeginEndAt(objectiveId, dates));

export const modifyObjectiveUnit = (objectiveId: Id, unit: string) =>
  changeObjective(objectiveId, () => Client1.modifyObjectiveUnit(objectiveId, unit));

export const modifyObjectiveInitAmount = (objectiveId: Id, amount: number) =>
  changeObjective(objectiveId, () => Client1.modifyObjectiveInitAmount(objectiveId, amount));

export const modifyObjectivePlanAmount = (objectiveId: Id, amount: number) =>
  changeObjective(objectiveId, () => Client1.modifyObjectivePlanAmount(objectiveId, amount));

export const modifyObjectiveFinishedAmount = (objectiveId: Id, amount: number) =>
  changeObjective(objectiveId, () =>
    Client1.modifyObjectiveFinishedAmount(objectiveId, { finished_amount: amount }),
  );

/**
 * Additions whose response was lost: the service may have stored the sum. The same addition then counts as a retry,
 * not as another addition, for one minute, or longer while the user has not seen the new sum.
 */
const unconfirmedAdditions = new Map<Id, { added: number; sum: number; at: Ms }>();
let lastAddition: Promise<unknown> = Promise.resolve();

/**
 * Adds to the finished amount of an objective. The service accepts only the new value, not the difference, so each
 * addition waits for the previous one and starts from the latest value, which colleagues may have changed.
 */
export const addToObjectiveFinishedAmount = (objectiveId: Id, added: number) =>
  request((dispatch, getState) => {
    const shownAmount = getObjective(getState(), objectiveId)?.finished_amount ?? 0;
    const loadAmount = async () => {
      const { data, error } = await dispatch(loadObjectiveDetails([objectiveId]));
      const objective = data?.[0];
      if (!objective || objective.no_view_auth) throw error ?? new Error("The objective is gone.");
      return objective.finished_amount ?? 0;
    };
    const add = async () => {
      const amount = await loadAmount();
      const previousAddition = unconfirmedAdditions.get(objectiveId);
      unconfirmedAdditions.delete(objectiveId);
      const isRetry =
        previousAddition?.added === added &&
        previousAddition.sum === amount &&
        (shownAmount !== amount || Date.now() - previousAddition.at < MINUTE);
      if (isRetry) return;
      const finished_amount = Number((amount + added).toFixed(3));
      try {
        await Client1.modifyObjectiveFinishedAmount(objectiveId, { finished_amount, way: "progress" });
      } catch (error) {
        if ((error as RequestError).status_code) throw error;
        // Perhaps only the response was lost.
        unconfirmedAdditions.set(objectiveId, { added, sum: finished_amount, at: Date.now() });
        if ((await loadAmount()) !== finished_amount) throw error;
        unconfirmedAdditions.delete(objectiveId);
      }
    };
    const addition = lastAddition.then(add);
    lastAddition = addition.catch(() => undefined);
    return addition;
  });

export const deleteObjective = (objectiveId: Id) => removal(() => Client1.deleteObjective(objectiveId));

export const addObjectiveParents = (objectiveId: Id, parentIds: Id[], previousId?: Id) =>
  ask(() => Client1.addObjectiveParents(objectiveId, parentIds, previousId));

export const removeObjectiveParents = (objectiveId: Id, parentIds: Id[]) =>
  ask(() => Client1.removeObjectiveParents(objectiveId, parentIds));

// ---- plans and formulas: the phone shows them, other clients change them

type Plans = Parameters<typeof Client1.createObjectivePlans>[2];
type PlanType = ObjectivePlan["type"];

const sendPlans = (
  objectiveId: Id,
  customPlans: Plans | undefined,
  send: (plans: Plans) => Promise<ObjectivePlan[]>,
) =>
  request(async (_, getState) => {
    const objective = getObjective(getState(), objectiveId);
    const plans = objective && (customPlans ?? sliceObjectivePlans(objective));
    return plans ? send(plans) : false;
  });

/** Without `plans` the planned amount is spread evenly over the months. */
export const createObjectivePlans = (objectiveId: Id, plans?: Plans, type: PlanType = "Month") =>
  sendPlans(objectiveId, plans, (rows) => Client1.createObjectivePlans(objectiveId, type, rows));

export const resetObjectivePlans = (objectiveId: Id, type: PlanType = "Month") =>
  sendPlans(objectiveId, undefined, (rows) => Client1.resetObjectivePlans(objectiveId, type, rows));

export const modifyObjectivePlanIncreasedPlanAmount = (objectiveId: Id, planId: number, amount: number) =>
  ask(() => Client1.modifyObjectivePlanIncreasedPlanAmount(objectiveId, planId, amount));

export const modifyObjectivePlanIncreasedFinishedAmount = (objectiveId: Id, planId: number, amount: number) =>
  ask(() => Client1.modifyObjectivePlanIncreasedFinishedAmount(objectiveId, planId, amount));

export const deleteObjectivePlan = (objectiveId: Id, planId: number) =>
  ask(() => Client1.deleteObjectivePlan(objectiveId, planId));

export const loadObjectiveChildrenPlans = (objectiveId: Id, planId: number) =>
  ask(() => Client1.loadObjectiveChildrenPlans(objectiveId, planId));

export const modifyObjectiveExpr = (objectiveId: Id, expression: object) =>
  ask(() => Client1.modifyObjectiveExpr(objectiveId, expression));

export const getObjectiveExprTasks = (start: number, limit?: number) =>
  ask((enterpriseId) => Client1.getObjectiveExprTasks(enterpriseId, start, limit));

export const loadObjectiveUpdateLogs = (objectiveId: Id, query: object) =>
  ask(() => Client1.loadObjectiveUpdateLogs(objectiveId, query));
