import { CHANNEL_TYPE, TaskStatus } from "@/constants/channels";
import { HOUR } from "@/constants/general";
import type { Ms } from "@/records/common";
import type { Channel } from "@/records/messaging";

type Maybe<K extends keyof Channel> = Pick<Channel, K> | null | undefined;

export const isChannelDefaulted = (channel: Maybe<"type">) => channel?.type === CHANNEL_TYPE.DEFAULT;
export const isChannelTask = (channel: Maybe<"type">) => channel?.type === CHANNEL_TYPE.TASK;
export const isChannelObjective = (channel: Maybe<"type">) => channel?.type === CHANNEL_TYPE.OBJECTIVE;
export const isInit = (channel: Maybe<"status">) => channel?.status === TaskStatus.Init;
export const isFinished = (channel: Maybe<"status">) => channel?.status === TaskStatus.Finished;

/** Whether lists of open work leave out the channel. */
export const isChannelFiltered = (channel: Maybe<"type" | "status">) =>
  isChannelDefaulted(channel) || isFinished(channel);

export const transformPriority = (priority: number | undefined) =>
  ({ 4: "紧急", 3: "高", 2: "中" })[priority ?? 0] ?? "低";

/** The whole hours between two times; 0 when one is missing or the end comes before the beginning. */
export const getChannelHours = (beginAt: Ms | undefined, endAt: Ms | undefined) =>
  beginAt && endAt ? Math.max(0, Math.trunc((endAt - beginAt) / HOUR)) : 0;
