import { Client1 } from "@/client/client1";
import { receivedCollaborationDataMetas, receivedStaffDataMeta } from "@/store/data_metas/actions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";

import { request } from "../request";

/** Loads the fields of staff records. */
export const loadStaffDataMeta = () =>
  request(async (dispatch, getState) => {
    const dataMeta = await Client1.loadStaffDataMeta(getCurrentEnterpriseId(getState()));
    dispatch(receivedStaffDataMeta(dataMeta));
    return dataMeta;
  });

/** Loads the fields of every type of task and project. */
export const loadCollaborationDataMetas = () =>
  request(async (dispatch, getState) => {
    const dataMetas = await Client1.loadCollaborationDataMetas(getCurrentEnterpriseId(getState()));
    dispatch(receivedCollaborationDataMetas(dataMetas));
    return dataMetas;
  });
