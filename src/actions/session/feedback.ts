import { Client1 } from "@/client/client1";
import type { Feedback } from "@/records/organisation";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedFeedback } from "@/store/feedbacks/actions";

import { request } from "../request";

type NewFeedback = Pick<Feedback, "type" | "title" | "description"> &
  Partial<Pick<Feedback, "attachment_ids">>;

export const createFeedback = (feedback: NewFeedback) =>
  request(async (dispatch, getState) => {
    const stored = await Client1.createFeedback(getCurrentEnterpriseId(getState()), feedback);
    dispatch(receivedFeedback(stored));
    return stored;
  });

export const getFeedback = (id: number) =>
  request(async (dispatch) => {
    const stored = await Client1.getFeedback(id);
    dispatch(receivedFeedback(stored));
    return stored;
  });
