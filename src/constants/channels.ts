/** The status of task and objective channels. */
export const TaskStatus = {
  Init: "Init",
  InProgress: "InProgress",
  Finished: "Finished",
  Deleted: "Deleted",
} as const;

export const CHANNEL_TYPE = {
  /** The company chat, one per enterprise. */
  DEFAULT: "Default",
  TASK: "Task",
  OBJECTIVE: "Objective",
} as const;

export const CHANNEL_COLORS = {
  ORANGE: "#FF953E",
  RED: "#F25642",
  BLUE: "#3296FA",
  GREEN: "#52C41A",
  BROWN: "#979797",
} as const;

/** Indexed by priority; 0 means no priority. */
export const PriorityColor = [
  undefined,
  { color: "#999", text: "低" },
  { color: "#3296FA", text: "中" },
  { color: "#F25642", text: "高" },
] as const;

/** The periods that the user can choose for statistics. */
export const DATE_PERIOD = { WEEK: "week", MONTH: "month", YEAR: "year" } as const;
