import type { RootState } from "../types";

/** What waits for the user in the performance tab; null until it is known. */
export const getTodoCount = (state: RootState) => state.entities.performances.todoCount;
