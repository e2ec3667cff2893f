import { LabelClient } from "@/client/routes/work";
import type { Label } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { getCurrentUserId } from "@/store/users/selectors";

import { ask, retryIfUnanswered, request } from "../request";

type LabelType = Label["type"];

// Goal units belong to a user, custom statuses to the enterprise.

export const loadLabels = (type: LabelType) =>
  request((_, getState) => {
    const enterpriseId = getCurrentEnterpriseId(getState());
    return type === "GoalUnit"
      ? LabelClient.getUserGoalUnit(enterpriseId, getCurrentUserId(getState()), type)
      : LabelClient.getEnterpriseCustomStatus(enterpriseId, type);
  });

export const searchLabels = (type: LabelType, term: string) =>
  request((_, getState) => {
    const enterpriseId = getCurrentEnterpriseId(getState());
    return type === "GoalUnit"
      ? LabelClient.searchUserGoalUnit(enterpriseId, getCurrentUserId(getState()), term)
      : LabelClient.searchEnterpriseCustomStatus(enterpriseId, term);
  });

export const createLabel = (type: LabelType, name: string) =>
  retryIfUnanswered(
    ask((enterpriseId) => LabelClient.createGoalUnitOrCustomStatus(type, name, enterpriseId)),
  );
