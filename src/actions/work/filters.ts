import { Client1 } from "@/client/client1";
import type { Id } from "@/records/common";
import type { SavedFilter } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedFilters } from "@/store/filters/actions";

import { ask, request } from "../request";

/** Loads the filters that are saved in the current enterprise. */
export const loadAllFilters = () =>
  request(async (dispatch, getState) => {
    const filters = await Client1.loadAllFilters(getCurrentEnterpriseId(getState()));
    dispatch(receivedFilters(filters));
    return filters;
  });

// These changes reach the store through events from the service.

export const addFilter = (filter: Partial<SavedFilter>) =>
  ask((enterpriseId) => Client1.addFilter(enterpriseId, filter));

export const modifyFilter = (filterId: Id, changes: Partial<SavedFilter>) =>
  ask((enterpriseId) => Client1.modifyFilter(enterpriseId, filterId, changes));

export const deleteFilter = (filterId: Id) =>
  ask((enterpriseId) => Client1.deleteFilter(enterpriseId, filterId));
