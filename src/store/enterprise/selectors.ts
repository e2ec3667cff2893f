import { createSelector } from "reselect";

import type { Id } from "@/records/common";

import type { RootState } from "../types";

/** Empty if no enterprise is selected. */
export const getCurrentEnterpriseId = (state: RootState) => state.entities.enterprise.currentEnterpriseId;

export const getEnterpriseVisit = (state: RootState) => state.entities.enterprise.visit;

/** The user's enterprises, oldest first. */
export const getMyEnterprises = createSelector(
  (state: RootState) => state.entities.enterprise.enterprises,
  (enterprises) => [...enterprises].sort((one, other) => one.create_at - other.create_at),
);

export const getEnterpriseInfo = (state: RootState, enterpriseId: Id) =>
  getMyEnterprises(state).find(({ id }) => id === enterpriseId) ?? null;

export const getCurrentEnterprise = (state: RootState) =>
  getEnterpriseInfo(state, getCurrentEnterpriseId(state));

/** The permissions that the service has granted the current enterprise. */
export const getPermissions = (state: RootState) => getCurrentEnterprise(state)?.props.permissions ?? null;

/** The current enterprise's own record, which `loadEnterprise` loads; empty until then. */
export const enterpriseInfo = (state: RootState) => state.entities.enterprise.enterpriseInfo;

export const getEnterpriseSummary = (state: RootState) => state.entities.enterprise.summary;

export const getEnterpriseIds = createSelector(getMyEnterprises, (enterprises) =>
  enterprises.map(({ id }) => id),
);

/** The user ids of the current enterprise's administrators. */
export const getAdminIds = (state: RootState) => state.entities.enterprise.adminList;

/** The ids of the unanswered invitations to the current enterprise. */
export const getOpenInviteIds = (state: RootState) => state.entities.enterprise.invites;
