import { FeedbackTypes } from "@/constants/actionTypes";
import type { Feedback } from "@/records/organisation";

export const receivedFeedback = (feedback: Feedback | null | undefined) => ({
  type: FeedbackTypes.RECEIVED_FEEDBACK,
  data: feedback,
});

export type FeedbacksAction = ReturnType<typeof receivedFeedback>;
