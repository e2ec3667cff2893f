import type { CollaborationEntrance } from "@/records/tasks";

export const DefaultEntranceIdTodayTodo = "today_todo";
export const DefaultEntranceIdRunning = "running";
export const DefaultEntranceIdOverdue = "overdue";
export const DefaultEntranceIdNotPlanned = "not_planned";

/** The entrances that every enterprise has, in display order. */
export const DefaultEntranceIds: readonly string[] = [
  DefaultEntranceIdTodayTodo,
  DefaultEntranceIdRunning,
  DefaultEntranceIdOverdue,
  DefaultEntranceIdNotPlanned,
];

/** Returns the key under which an entrance and its task list are stored. */
export const getEntranceKey = (entrance: Partial<Pick<CollaborationEntrance, "id" | "data_meta_type">>) =>
  entrance.data_meta_type || entrance.id || "";

/**
 * Sorts the list in place: first the entrances to which the user has given an order, then the enterprise's own (newest
 * first), then the default ones.
 */
export function sortQuickCollaborationEntrances(list: CollaborationEntrance[]) {
  return list.sort((one, other) => {
    if (one.order != null && other.order != null) return one.order - other.order;
    if (one.order != null || other.order != null) return one.order != null ? -1 : 1;
    const defaultOrder = DefaultEntranceIds.indexOf(one.id) - DefaultEntranceIds.indexOf(other.id);
    return defaultOrder || other.create_at - one.create_at;
  });
}
