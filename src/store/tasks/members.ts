import { createSelector } from "reselect";

import type { Id } from "@/records/common";
import type { DataMeta } from "@/records/definitions";
import type { Task } from "@/records/tasks";

import { getCollaborationDataMetaByKey } from "../data_metas/selectors";
import { combineArrays } from "../dataHelpers";
import type { RootState } from "../types";
import { getCurrentUserId } from "../users/selectors";

/** Those responsible, the participants, the creator, and who stands in the staff fields that a company has added. */
function listMembers(task: Task | undefined, dataMeta: DataMeta | undefined): Id[] {
  if (!task) return [];
  const ownFields = dataMeta?.fields.filter(
    ({ type, systemic, basic }) => type === "Staff" && !systemic && !basic,
  );
  const chosen = ownFields?.map(({ id }) => task.props?.[id] as Id[] | undefined) ?? [];
  return combineArrays(task.admin_ids, task.participant_ids, [task.creator_id], ...chosen);
}

const getTask = (state: RootState, taskId: Id) => state.entities.tasks.tasks[taskId];

export const getTaskMemberIds: (state: RootState, taskId: Id) => Id[] = createSelector(
  getTask,
  (state: RootState, taskId: Id) => getCollaborationDataMetaByKey(state, getTask(state, taskId)?.type ?? ""),
  listMembers,
);

/** Whether the user takes part in the task, which its channel's own list of members does not tell. */
export const isTaskMember = (state: RootState, taskId: Id) =>
  getTaskMemberIds(state, taskId).includes(getCurrentUserId(state));
