import { TaskQueryClient } from "@/client/routes/work";
import type { Result } from "@/common/result";
import { MINUTE } from "@/constants/general";
import type { Id, Ms } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { request } from "../request";
import { deleteTask } from "./taskChanges";

export interface NewTask {
  task: Partial<Task>;
  parent_ids: Id[];
}

interface Attempt {
  name: string;
  /** The body as text. */
  sent: string;
  sentAt: Ms;
  knownIds: ReadonlySet<Id>;
}

/** The clocks of phones and of the service may differ by that much. */
const CLOCK_DIFFERENCE = 5 * MINUTE;

/** The task that an attempt without an answer has made after all, or null. */
const findMade = ({ name, sentAt, knownIds }: Attempt) =>
  request(async (_, getState) => {
    const newest = { term: name, order_by: { field: "create_at", asc: false }, start: 0, count: 20 };
    const tasks = await TaskQueryClient.loadCriteriaTaskList(getCurrentEnterpriseId(getState()), newest);
    const userId = getCurrentUserId(getState());
    const isMade = (task: Task) =>
      task.name === name &&
      task.creator_id === userId &&
      task.create_at > sentAt - CLOCK_DIFFERENCE &&
      !knownIds.has(task.id);
    return tasks.find(isMade) ?? null;
  });

/**
 * Creates one task, alone or with what lies below it, however often it has to be sent: when the connection breaks off, the service may have created it
 * although no answer came.
 *
 *     const create = makeTaskCreation(createTask);
 *     const { data, error } = await dispatch(create(body)); // after a failure again, perhaps changed
 */
export function makeTaskCreation<Body extends { task: { name?: string } }>(
  send: (body: Body) => Thunk<Promise<Result<Task>>>,
) {
  let unanswered: Attempt | undefined;

  return (body: Body): Thunk<Promise<Result<Task>>> =>
    async (dispatch, getState) => {
      const sent = JSON.stringify(body);
      if (unanswered) {
        const { data: made, error } = await dispatch(findMade(unanswered));
        if (error) return { error };
        if (made && sent === unanswered.sent) return { data: made };
        // The user has changed it since.
        const removal = made && (await dispatch(deleteTask(made.id)));
        if (removal?.error) return { error: removal.error };
      }
      const knownIds = new Set(Object.keys(getState().entities.tasks.tasks));
      const attempt = { name: body.task.name ?? "", sent, sentAt: Date.now(), knownIds };
      const result = await dispatch(send(body));
      unanswered = result.error && !result.error.status_code ? attempt : undefined;
      if (!unanswered) return result;
      const { data: made } = await dispatch(findMade(attempt));
      return made ? { data: made } : result;
    };
}
