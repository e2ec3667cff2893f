import { WebsocketEvents } from "@/constants/domain";
import { getObjectiveYear, handleObjectiveTrees } from "@/domain/objectiveTrees";
import type { ById, Id, Ms } from "@/records/common";
import type { ObjectiveInfo, ObjectivePlan, ObjectiveTask } from "@/records/objectives";
import type { Action } from "@/store/action";
import * as channels from "@/store/channels/actions";
import {
  getChannel,
  getChannelRelationsByParentId,
  getParentIdsInChannel,
  getReverseChannelRelationsByChildId,
} from "@/store/channels/selectors";
import { combineArrays, removeArrayFromArray } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { removeFileIdsInChannel, removeFiles } from "@/store/files/actions";
import { getFileIdsInChannel } from "@/store/files/selectors";
import * as actions from "@/store/objectives/actions";
import {
  getObjective,
  getObjectiveIdsInYear,
  getObjectivePlanIds,
  getObjectiveTask,
  getObjectiveTaskIdsInObjective,
  getObjectiveTaskIdsInTask,
  getYearObjectiveIds,
} from "@/store/objectives/selectors";
import { removeFlaggedIdsInChannel, removePosts, removePostsInChannel } from "@/store/posts/actions";
import type { RootState } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { inCurrentEnterprise, type EventFamily, type SyncEventResult } from "../eventFamily";

const isYearLoaded = (state: RootState, objective: ObjectiveInfo) =>
  !!getYearObjectiveIds(state, getObjectiveYear(objective));

/** Tells the page of the year to load the objectives, if it has not loaded any yet. */
const requestYearLoad = (objective: ObjectiveInfo): SyncEventResult => ({
  appEvents: [["load_objective_year", { year: getObjectiveYear(objective) }]],
});

/** Adds what the store lacks of an objective. Data that was loaded since a missed event is newer than the event. */
function mergeObjective(state: RootState, view: ObjectiveInfo): Action[] {
  const { objectives, relations, ...trees } = handleObjectiveTrees([view]);
  const { id } = view;
  const storedObjective = getObjective(state, id);
  return [
    ...(storedObjective && storedObjective.update_at >= view.update_at
      ? []
      : [actions.receivedObjectives(objectives)]),
    ...(getChannelRelationsByParentId(state, id) ? [] : [channels.receivedChannelRelations(relations)]),
    ...(getObjectivePlanIds(state, id)
      ? []
      : [
          actions.receivedObjectivePlans(trees.objectivePlans),
          actions.receivedObjectivePlanIdsInObjective(trees.objectivePlanIdsInObjective),
        ]),
    ...(getObjectiveTaskIdsInObjective(state, id)
      ? []
      : [
          actions.receivedObjectiveTasks(trees.objectiveTasks),
          actions.receivedObjectiveTaskIdsInObjective(trees.objectiveTaskIdsInObjective),
        ]),
  ];
}

/** Adds the objective to those parents whose children are loaded. */
function insertUnderParents(state: RootState, parentIds: Id[], id: Id, previousId: Id | undefined): Action[] {
  return parentIds.flatMap((parentId) => {
    const childIds = getChannelRelationsByParentId(state, parentId);
    return !childIds || childIds.includes(id)
      ? []
      : [
          channels.insertChannelRelations(parentId, previousId, id),
          actions.countedObjectiveChildren(parentId, childIds.length + 1),
        ];
  });
}

/** Moves a root objective to the list of another year when it now begins in that year. */
function moveToYear(state: RootState, id: Id, begin_at: Ms): Action[] {
  const storedObjective = getObjective(state, id);
  const year = getObjectiveYear({ begin_at });
  if (!storedObjective || getObjectiveYear(storedObjective) === year) return [];
  if (!getYearObjectiveIds(state, getObjectiveYear(storedObjective))?.includes(id)) return [];
  return [
    actions.removedObjectiveIdsInYearByObjectiveIdList([id]),
    actions.updatedObjectiveIdsInYear({ [year]: [id] }),
  ];
}

/** Whether the objective now begins in a loaded year without being in its tree, because its former year is not loaded. */
const isMissingInYear = (state: RootState, id: Id, begin_at: Ms) =>
  !!getYearObjectiveIds(state, getObjectiveYear({ begin_at })) &&
  !Object.values(getObjectiveIdsInYear(state)).some((ids) => ids?.includes(id)) &&
  !getReverseChannelRelationsByChildId(state, id)?.length;

interface ParentPaths {
  /** The paths to the parents, each from a root. */
  member_parent_paths?: Id[][];
}

/** Returns the lowest stored ancestor, and whether it is a parent whose children are loaded. */
function findAnchor(state: RootState, { member_parent_paths: paths = [] }: ParentPaths) {
  let anchorId: Id | undefined;
  for (const path of paths)
    for (const id of path) {
      if (!getObjective(state, id)) break;
      anchorId = id;
    }
  const isParent = paths.some((path) => path.at(-1) === anchorId);
  return { anchorId, isOpen: isParent && !!anchorId && !!getChannelRelationsByParentId(state, anchorId) };
}

const toList = (id: Id | undefined) => (id ? [id] : []);

/**
 * Removes what depends on the user's membership. With `isInvisible`, the user no longer sees the objectives at all, so
 * they are removed as well.
 */
export function removeObjectivesActions(state: RootState, ids: Id[], isInvisible = false): Action[] {
  const userId = getCurrentUserId(state);
  const stored = ids.flatMap((id) => getObjective(state, id) ?? []);
  const postIds = ids.flatMap(
    (id) => state.entities.posts.postsInChannel[id]?.flatMap(({ order }) => order) ?? [],
  );
  const removals = [
    actions.removedObjectiveIdsInYearByObjectiveIdList(ids),
    channels.removedParentIdsInChannel(ids),
    removeFiles(ids.flatMap((id) => getFileIdsInChannel(state, id) ?? [])),
    removeFileIdsInChannel(ids),
    removeFlaggedIdsInChannel(ids),
    removePosts(postIds),
    removePostsInChannel(ids),
    channels.removedPostChannelIds(ids),
    actions.updatedObjectiveList(
      stored.map(({ id, participant_ids }) => ({
        id,
        participant_ids: removeArrayFromArray(participant_ids, [userId]),
      })),
    ),
    channels.removedChannels(ids),
  ];
  if (!isInvisible) return removals;

  const linkIds = ids.flatMap((id) => getObjectiveTaskIdsInObjective(state, id) ?? []);
  const links = linkIds.flatMap((id) => getObjectiveTask(state, id) ?? []);
  const parentIds = combineArrays(...ids.map((id) => getReverseChannelRelationsByChildId(state, id)));
  return [
    ...removals,
    actions.removedObjectivePlans(ids.flatMap((id) => getObjectivePlanIds(state, id) ?? [])),
    actions.removedObjectivePlanIdsInObjective(ids),
    actions.removedObjectiveTasks(linkIds),
    actions.removedObjectiveTaskIdsInObjective(ids),
    actions.removedObjectiveTaskIdsInTask(links.map(({ task_id }) => task_id)),
    actions.removedObjectives(ids),
    channels.deleteChannels(ids),
    ...parentIds.map((id) =>
      actions.countedObjectiveChildren(
        id,
        removeArrayFromArray(getChannelRelationsByParentId(state, id), ids)?.length ?? 0,
      ),
    ),
  ];
}

/** Replaces the plans of the objectives concerned with exactly these rows. */
function replacePlans(state: RootState, plans: ObjectivePlan[] = []): Action[] {
  const relevantPlans = plans.filter((plan) => getObjective(state, plan.objective_id));
  const idsInObjective: ById<number[]> = {};
  for (const { id, objective_id } of relevantPlans) (idsInObjective[objective_id] ??= []).push(id);
  return [
    actions.receivedObjectivePlans(Object.fromEntries(relevantPlans.map((plan) => [plan.id, plan]))),
    actions.receivedObjectivePlanIdsInObjective(idsInObjective),
  ];
}

const removePlans = (ids: number[] = []): Action[] => [
  actions.removedObjectivePlanIdsInObjectiveByObjectivePlanIds(ids),
  actions.removedObjectivePlans(ids),
];

interface Links {
  objective_tasks?: ObjectiveTask[];
}

/** Changes the lists of links of those objectives and tasks whose lists are loaded. */
function changeLinkLists(
  state: RootState,
  links: ObjectiveTask[],
  change: (ids: number[], linkId: number) => number[],
): Action[] {
  const inObjective: ById<number[]> = {};
  const inTask: ById<number[]> = {};
  for (const { id, objective_id, task_id } of links) {
    const objectiveLinkIds = inObjective[objective_id] ?? getObjectiveTaskIdsInObjective(state, objective_id);
    const taskLinkIds = inTask[task_id] ?? getObjectiveTaskIdsInTask(state, task_id);
    if (objectiveLinkIds) inObjective[objective_id] = change(objectiveLinkIds, id);
    if (taskLinkIds) inTask[task_id] = change(taskLinkIds, id);
  }
  return [
    actions.receivedObjectiveTaskIdsInObjective(inObjective),
    actions.receivedObjectiveTaskIdsInTask(inTask),
  ];
}

interface View {
  objective_view: ObjectiveInfo;
}

export const objectiveEvents: EventFamily = {
  [WebsocketEvents.OBJECTIVE_CREATED]: inCurrentEnterprise<View>(
    ({ data: { objective_view: view } }, state) =>
      isYearLoaded(state, view)
        ? {
            actions: [
              ...mergeObjective(state, view),
              actions.updatedObjectiveIdsInYear({ [getObjectiveYear(view)]: [view.id] }),
            ],
            needLoadMemberIds: view.admin_ids,
          }
        : requestYearLoad(view),
  ),

  [WebsocketEvents.OBJECTIVE_PARENTS_ADD_CHILD]: inCurrentEnterprise<
    View & ParentPaths & { parent_ids?: Id[]; previous_id?: Id }
  >(({ data }, state) => {
    const { objective_view: view, parent_ids = [], previous_id } = data;
    const storedParentIds = parent_ids.filter((id) => getObjective(state, id));
    const unloadedParentIds = storedParentIds.filter((id) => !getChannelRelationsByParentId(state, id));
    if (unloadedParentIds.length < storedParentIds.length)
      return {
        actions: [
          ...mergeObjective(state, view),
          ...insertUnderParents(state, storedParentIds, view.id, previous_id),
        ],
        needLoadMemberIds: view.admin_ids,
        objectiveIds: unloadedParentIds,
      };
    if (!isYearLoaded(state, view)) return {};
    // Members of the new objective should see it at once.
    const isMember = combineArrays(view.admin_ids, view.participant_ids).includes(getCurrentUserId(state));
    return isMember
      ? { objectiveTreeIds: toList(findAnchor(state, data).anchorId) }
      : { objectiveIds: unloadedParentIds };
  }),

  [WebsocketEvents.OBJECTIVE_UPDATED]: inCurrentEnterprise<{
    objectives?: (Partial<ObjectiveInfo> & { id: Id })[];
  }>(({ data: { objectives = [] } }, state) => {
    const names = objectives.flatMap(({ id, name }) => (name === undefined ? [] : [[id, { name }]]));
    return {
      actions: [
        channels.updateChannels(Object.fromEntries(names)),
        ...objectives.flatMap(({ id, begin_at }) => (begin_at ? moveToYear(state, id, begin_at) : [])),
        actions.updatedObjectiveList(objectives),
      ],
      objectiveYears: objectives.flatMap(({ id, begin_at }) =>
        begin_at && isMissingInYear(state, id, begin_at) ? [String(getObjectiveYear({ begin_at }))] : [],
      ),
    };
  }),

  [WebsocketEvents.OBJECTIVE_JOIN]: inCurrentEnterprise<
    View & ParentPaths & { not_rooted_objective_ids?: Id[] }
  >(({ data }, state) => {
    const { objective_view: view, member_parent_paths, not_rooted_objective_ids = [] } = data;
    if (!isYearLoaded(state, view)) return requestYearLoad(view);
    const { id } = view;
    const me = [getCurrentUserId(state)];
    const joined: Action[] = [
      ...mergeObjective(state, view),
      actions.updatedObjectives({ [id]: { participant_ids: combineArrays(view.participant_ids, me) } }),
      channels.updateChannels({
        [id]: { member_ids: combineArrays(getChannel(state, id)?.member_ids, me) },
      }),
      actions.removedObjectiveIdsInYearByObjectiveIdList(not_rooted_objective_ids),
    ];
    const result = { actions: joined, needLoadMemberIds: view.admin_ids };
    if (!member_parent_paths?.length) {
      joined.push(actions.updatedObjectiveIdsInYear({ [getObjectiveYear(view)]: [id] }));
      // The event lacks the plans. Stored objectives below can have changed while the user did not see them.
      return { ...result, objectiveTreeIds: [id] };
    }
    const { anchorId = id, isOpen } = findAnchor(state, data);
    const isShown = isOpen && getChannelRelationsByParentId(state, anchorId)?.includes(id);
    return { ...result, objectiveTreeIds: isShown ? [] : [anchorId] };
  }),

  [WebsocketEvents.OBJECTIVE_LEAVE]: inCurrentEnterprise<{
    objective_id: Id;
    operator_id: Id;
    rooted_objective_ids?: Id[];
  }>(({ data: { objective_id: id, operator_id, rooted_objective_ids = [] } }, state) => {
    const objective = getObjective(state, id);
    const isInTree = !!getReverseChannelRelationsByChildId(state, id)?.length;
    const selfFlag = operator_id === getCurrentUserId(state);
    const result: SyncEventResult = {
      actions: removeObjectivesActions(state, [id], !!objective && !isInTree),
      appEvents: [["remove_objective", { objectiveId: id, leaveFlag: true, selfFlag }]],
      totalsOfEnterpriseIds: [getCurrentEnterpriseId(state)],
    };
    if (!objective || !rooted_objective_ids.length || !isYearLoaded(state, objective)) return result;
    result.actions!.push(
      actions.updatedObjectiveIdsInYear({ [getObjectiveYear(objective)]: rooted_objective_ids }),
      actions.removedObjectives([id]),
    );
    return {
      ...result,
      objectiveTreeIds: rooted_objective_ids.filter((rooted) => !getObjective(state, rooted)),
    };
  }),

  [WebsocketEvents.OBJECTIVE_DELETED]: inCurrentEnterprise<{ objective_id: Id }>(({ data }, state) => ({
    actions: removeObjectivesActions(state, [data.objective_id], true),
    appEvents: [["remove_objective", { objectiveId: data.objective_id }]],
    totalsOfEnterpriseIds: [getCurrentEnterpriseId(state)],
  })),

  [WebsocketEvents.OBJECTIVE_LINK_PARENTS]: inCurrentEnterprise<{
    objective_id: Id;
    parents?: ObjectiveInfo[];
  }>(({ data: { objective_id: id, parents = [] } }, state) => ({
    actions:
      getObjective(state, id) && getParentIdsInChannel(state, id)
        ? [
            channels.updatedParentIdsInChannel({ [id]: parents.map((parent) => parent.id) }),
            actions.receivedObjectiveList(parents.filter((parent) => !getObjective(state, parent.id))),
          ]
        : [],
  })),

  [WebsocketEvents.OBJECTIVE_PARENTS_LINK_CHILD]: inCurrentEnterprise<
    ParentPaths & { objective_id: Id; previous_id?: Id; not_rooted_objective_ids?: Id[] }
  >(({ data }, state) => {
    const { objective_id: id, previous_id, not_rooted_objective_ids = [] } = data;
    const linked: Action[] = [actions.removedObjectiveIdsInYearByObjectiveIdList(not_rooted_objective_ids)];
    const { anchorId, isOpen } = findAnchor(state, data);
    if (!anchorId || !isOpen) return { actions: linked, objectiveTreeIds: toList(anchorId) };
    linked.push(
      ...insertUnderParents(state, [anchorId], id, previous_id),
      channels.updatedParentIdsInChannel({ [id]: [anchorId] }),
    );
    // A stored objective can have changed while the user did not see it.
    return { actions: linked, objectiveTreeIds: [id] };
  }),

  [WebsocketEvents.OBJECTIVE_REMOVE_PARENTS]: inCurrentEnterprise<{ objective_id: Id; parent_ids?: Id[] }>(
    ({ data: { objective_id: id, parent_ids } }, state) => {
      const parentIds = getParentIdsInChannel(state, id);
      return {
        actions: parentIds
          ? [channels.receivedParentIdsInChannel({ [id]: removeArrayFromArray(parentIds, parent_ids) })]
          : [],
      };
    },
  ),

  [WebsocketEvents.OBJECTIVE_PARENTS_REMOVE_CHILD]: inCurrentEnterprise<{
    objective_id: Id;
    parent_ids?: Id[];
    rooted_objective_ids?: Id[];
  }>(({ data: { objective_id: id, parent_ids = [], rooted_objective_ids = [] } }, state) => {
    const objective = getObjective(state, id);
    const storedParentIds = parent_ids.filter((parentId) => getObjective(state, parentId));
    return {
      actions: [
        ...(objective
          ? [actions.updatedObjectiveIdsInYear({ [getObjectiveYear(objective)]: rooted_objective_ids })]
          : []),
        channels.removeChannelParents(parent_ids, id),
        ...storedParentIds.flatMap((parentId) => {
          const childIds = getChannelRelationsByParentId(state, parentId);
          return childIds?.includes(id)
            ? [actions.countedObjectiveChildren(parentId, childIds.length - 1)]
            : [];
        }),
      ],
      objectiveIds: storedParentIds.filter((parentId) => !getChannelRelationsByParentId(state, parentId)),
    };
  }),

  [WebsocketEvents.OBJECTIVE_PLAN_UPDATED]: inCurrentEnterprise<{ objective_plans?: ObjectivePlan[] }>(
    ({ data }) => ({
      actions: [actions.updatedObjectivePlanList(data.objective_plans ?? [])],
    }),
  ),
  [WebsocketEvents.OBJECTIVE_PLAN_CREATED]: inCurrentEnterprise<{ objective_plans?: ObjectivePlan[] }>(
    ({ data }, state) => ({ actions: replacePlans(state, data.objective_plans) }),
  ),
  [WebsocketEvents.OBJECTIVE_PLAN_REMOVED]: inCurrentEnterprise<{ objective_plan_ids?: number[] }>(
    ({ data }) => ({
      actions: removePlans(data.objective_plan_ids),
    }),
  ),
  [WebsocketEvents.OBJECTIVE_PLAN_RESETED]: inCurrentEnterprise<{
    removed_objective_plan_ids?: number[];
    created_objective_plans?: ObjectivePlan[];
  }>(({ data }, state) => ({
    actions: [
      ...removePlans(data.removed_objective_plan_ids),
      ...replacePlans(state, data.created_objective_plans),
    ],
  })),

  [WebsocketEvents.OBJECTIVE_TASK_CREATED]: inCurrentEnterprise<Links>(
    ({ data: { objective_tasks = [] } }, state) => ({
      actions: [
        actions.receivedObjectiveTasks(Object.fromEntries(objective_tasks.map((link) => [link.id, link]))),
        ...changeLinkLists(state, objective_tasks, (ids, linkId) => combineArrays(ids, [linkId])),
      ],
    }),
  ),
  [WebsocketEvents.OBJECTIVE_TASK_UPDATED]: inCurrentEnterprise<Links>(({ data }) => ({
    actions: [actions.updatedObjectiveTaskList(data.objective_tasks ?? [])],
  })),
  [WebsocketEvents.OBJECTIVE_TASK_DELETED]: inCurrentEnterprise<Links>(
    ({ data: { objective_tasks = [] } }, state) => ({
      actions: [
        ...changeLinkLists(state, objective_tasks, (ids, linkId) => removeArrayFromArray(ids, [linkId])),
        actions.removedObjectiveTasks(objective_tasks.map(({ id }) => id)),
      ],
    }),
  ),
};
