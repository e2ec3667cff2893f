import type { Channel } from "@/records/messaging";

/**
 * The screen one swipe beside the messages, by the kind of the channel. It gets the `channelId`, which is also the id of
 * the task or objective, and the `anchor`, the part of it to open first.
 */
export const detailPages: Partial<Record<Channel["type"], "TaskDetail" | "ObjectiveDetail">> = {
  Task: "TaskDetail",
  Objective: "ObjectiveDetail",
};
