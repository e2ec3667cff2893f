import { Client1 } from "@/client/client1";
import { PerformanceTypes } from "@/constants/actionTypes";

import { request } from "../request";

/** Loads the number of open items in the performance tab. */
export const loadPerformanceTodoCount = () =>
  request(async (dispatch) => {
    const summary = await Client1.loadPerformanceTodoCount();
    dispatch({ type: PerformanceTypes.RECEIVED_TODO_COUNT, data: summary.total_todo_count });
    return summary;
  });
