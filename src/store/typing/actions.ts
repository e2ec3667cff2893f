import type { WebsocketEvents } from "@/constants/domain";
import type { Id, Ms } from "@/records/common";

/** Which user typed where and when. `id` is the channel's id followed by the id of the post that is replied to. */
interface TypingNotice {
  id: string;
  userId: Id;
  now: Ms;
}

/** The names of the service's events are used as action types. */
export type TypingAction =
  | { type: typeof WebsocketEvents.TYPING; data: TypingNotice }
  | { type: typeof WebsocketEvents.STOP_TYPING; data: TypingNotice };
