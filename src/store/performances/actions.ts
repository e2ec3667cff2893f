import type { PerformanceTypes } from "@/constants/actionTypes";

export type PerformancesAction = { type: typeof PerformanceTypes.RECEIVED_TODO_COUNT; data: number };
