import type { Action, BatchAction } from "./action";

/** Combines actions into one dispatch, so that subscribers and the stored document see a single change. */
export const batchActions = (payload: Action[]): BatchAction => ({
  type: "BATCHING_REDUCER.BATCH",
  meta: { batch: true },
  payload,
});
