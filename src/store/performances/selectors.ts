import type { RootState } from "../types";

/** The number of open to-do items in the performance tab; null until it is loaded. */
export const getTodoCount = (state: RootState) => state.entities.performances.todoCount;
