import type { Channel } from "@/records/messaging";

/**
 * The screen that a swipe opens beside the messages, by channel type. Its props are `channelId`, which is also the id
 * of the task or objective, and `anchor`, the part of the page to open first.
 */
export const detailPages: Partial<Record<Channel["type"], "TaskDetail" | "ObjectiveDetail">> = {
  Task: "TaskDetail",
  Objective: "ObjectiveDetail",
};
