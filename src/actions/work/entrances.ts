import { Client1 } from "@/client/client1";
import type { Id } from "@/records/common";
import type { CollaborationEntrance } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedEntrances } from "@/store/entrances/actions";

import { ask, request } from "../request";

/** Loads the entries of the collaboration tab in the current enterprise. */
export const loadAllCollaborationEntrances = () =>
  request(async (dispatch, getState) => {
    const entrances = await Client1.loadAllCollaborationEntrances(getCurrentEnterpriseId(getState()));
    dispatch(receivedEntrances(entrances));
    return entrances;
  });

// These changes reach the store through events from the service.

type Entrance = Partial<CollaborationEntrance>;

export const addEntrance = (entrance: Entrance) =>
  ask((enterpriseId) => Client1.addEntrance(enterpriseId, entrance));

export const modifyEntrance = (entrance: Entrance) =>
  ask((enterpriseId) => Client1.modifyEntrance(enterpriseId, entrance));

export const enableQuickEntrance = (entrance: Entrance & Pick<CollaborationEntrance, "id">) =>
  ask((enterpriseId) => Client1.enableQuickEntrance(enterpriseId, entrance));

export const enableDataMetaEntrance = (entrance: Entrance & Pick<CollaborationEntrance, "data_meta_type">) =>
  ask((enterpriseId) => Client1.enableDataMetaEntrance(enterpriseId, entrance));

export const orderQuickEntrance = (order: unknown) =>
  ask((enterpriseId) => Client1.orderQuickEntrance(enterpriseId, order));

export const deleteEntrance = (entranceId: Id) =>
  ask((enterpriseId) => Client1.deleteEntrance(enterpriseId, entranceId));
