import type { Action, BatchAction } from "./action";

/** Several actions as one dispatch: subscribers and the stored document see one change. */
export const batchActions = (payload: Action[]): BatchAction => ({
  type: "BATCHING_REDUCER.BATCH",
  meta: { batch: true },
  payload,
});
