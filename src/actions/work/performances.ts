import { Client1 } from "@/client/client1";
import { PerformanceTypes } from "@/constants/actionTypes";

import { request } from "../request";

/** How much waits for the user in the performance tab. */
export const loadPerformanceTodoCount = () =>
  request(async (dispatch) => {
    const summary = await Client1.loadPerformanceTodoCount();
    dispatch({ type: PerformanceTypes.RECEIVED_TODO_COUNT, data: summary.total_todo_count });
    return summary;
  });
