import { Client1 } from "@/client/client1";
import type { Id } from "@/records/common";
import type { ObjectiveInfo } from "@/records/objectives";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedObjectiveList } from "@/store/objectives/actions";
import { getObjective } from "@/store/objectives/selectors";

import { ask, request } from "../request";

/** From the store, else from the service. One that the user may not see has `no_view_auth`, and is not stored. */
export const loadObjectiveIfNeed = (objectiveId: Id) =>
  request(async (dispatch, getState): Promise<ObjectiveInfo | undefined> => {
    const stored = getObjective(getState(), objectiveId);
    if (stored) return stored;
    const [objective] = await Client1.loadObjectiveDetails(getCurrentEnterpriseId(getState()), [objectiveId]);
    if (objective && !objective.no_view_auth) dispatch(receivedObjectiveList([objective]));
    return objective;
  });

/** Whether an objective's formula uses this task or objective. */
export const getObjectiveCalcReferencedStatus = (id: Id) =>
  ask(() => Client1.getObjectiveCalcReferencedStatus(id));
