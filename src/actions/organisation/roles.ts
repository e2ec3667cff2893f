import { Client1 } from "@/client/client1";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedAuthorisedTokens, receivedUserRoles } from "@/store/roles/actions";

import { request } from "../request";

/** Loads the user's roles in the current enterprise. */
export const loadUserRoles = () =>
  request(async (dispatch, getState) => {
    const roles = await Client1.loadUserRoles(getCurrentEnterpriseId(getState()));
    dispatch(receivedUserRoles(roles.map(({ name }) => name)));
    return roles;
  });

/** Loads the features that the user may use in the current enterprise. */
export const loadUserAuthorisedTokens = () =>
  request(async (dispatch, getState) => {
    const tokens = await Client1.loadUserAuthorisedTokens(getCurrentEnterpriseId(getState()), "Task");
    dispatch(receivedAuthorisedTokens(tokens));
    return tokens;
  });
