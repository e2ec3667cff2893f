import type { WebsocketEvents } from "@/constants/domain";
import type { Id, Ms } from "@/records/common";

/** Who typed where, and when: `id` is the channel's id followed by the id of the post that is answered. */
interface TypingNotice {
  id: string;
  userId: Id;
  now: Ms;
}

/** The service's own events serve as actions. */
export type TypingAction =
  | { type: typeof WebsocketEvents.TYPING; data: TypingNotice }
  | { type: typeof WebsocketEvents.STOP_TYPING; data: TypingNotice };
