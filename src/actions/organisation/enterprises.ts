import { Client1 } from "@/client/client1";
import { ensureEnterpriseIdCookie } from "@/client/cookies";
import type { EnterpriseBody } from "@/client/routes/organisation";
import { EnterpriseClient } from "@/client/routes/organisation";
import { hasFinalResult, isPermanentError, type Result } from "@/common/result";
import { getDomain } from "@/common/urls";
import { EnterpriseTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { EnterpriseInfo } from "@/records/organisation";
import { batchActions } from "@/store/batchActions";
import * as actions from "@/store/enterprise/actions";
import { getCurrentEnterpriseId, getEnterpriseInfo } from "@/store/enterprise/selectors";
import { logError } from "@/store/errors/logError";
import { getConfig } from "@/store/general/selectors";
import type { Thunk } from "@/store/types";
import { getCurrentUserId, getUserPropsLastEnterpriseId } from "@/store/users/selectors";

import { ask, change, once, request } from "../request";
import { retryUntilDone } from "../retryUntilDone";
import { loadUserAuthorisedTokens, loadUserRoles } from "./roles";
import { loadStaffViewsIfNeed, receivedStaffs } from "./staffs";
import { forceLogoutIfNecessary } from "../session/forceLogout";
import { loadCollaborationDataMetas } from "../system/dataMetas";

/** Loads all enterprises that the user belongs to. */
export const getEnterprisesByUserId = () =>
  request(async (dispatch) => {
    const enterprises = await EnterpriseClient.getEnterprisesByUserId();
    dispatch({ type: EnterpriseTypes.RECEIVED_MY_ENTERPRISE_LIST, data: enterprises });
    return enterprises;
  }, getCurrentUserId);

/** Loads the user's enterprises and enters the one used last. */
export const loadEnterprises = (): Thunk<Promise<Result<true>>> => async (dispatch, getState) => {
  const session = Client1.getSession();
  const { data: enterprises, error } = await dispatch(getEnterprisesByUserId());
  if (error) {
    forceLogoutIfNecessary(error, dispatch, getState, session);
    void dispatch(logError(error));
    return { error };
  }
  const isMember = (enterpriseId: Id) => enterprises.some(({ id }) => id === enterpriseId);
  const currentId = getCurrentEnterpriseId(getState());
  const preferredIds = [getUserPropsLastEnterpriseId(getState()), currentId];
  const selectedId = preferredIds.find(isMember) ?? enterprises[0]?.id ?? "";
  // The user was removed from the enterprise that this device remembers.
  if (currentId && !isMember(currentId)) dispatch(actions.checkoutEnterprise(""));
  if (selectedId) {
    const { error } = await dispatch(checkoutEnterprise(selectedId));
    // The caller retries after this error. Otherwise, the user would seem to have no enterprise, or would see the outdated
    // data of the previous start. That data stays only if a retry is useless, because the service refuses for good or
    // another enterprise is being entered.
    const isRetryUseless = error && (error.isOutdated || isPermanentError(error));
    if (error && !(isRetryUseless && getCurrentEnterpriseId(getState()))) return { error };
  }
  return { data: true };
};

/** Tells the service's web pages which enterprise the user works in. */
export const setEnterpriseCookie =
  (enterpriseId: Id): Thunk<Promise<void>> =>
  async (_dispatch, getState) => {
    const url = Client1.getUrl();
    const domain = getConfig(getState()).Domain || getDomain(url);
    if (domain) await ensureEnterpriseIdCookie(enterpriseId, url, domain);
  };

/** Identifies the switch in progress. */
let latestSwitch: object | undefined;

export const isSwitchingEnterprise = () => latestSwitch !== undefined;

/**
 * Enters an enterprise and removes all data of the previous one from the store. Only the latest choice counts: an
 * earlier switch ends with an error, even if it has entered its enterprise and is only loading data.
 */
export const checkoutEnterprise =
  (enterpriseId: Id): Thunk<Promise<Result<true>>> =>
  async (dispatch) => {
    const thisSwitch = (latestSwitch = {});
    const isLatest = () => latestSwitch === thisSwitch;
    const result = await dispatch(
      request(
        async (guardedDispatch, getState) => {
          await EnterpriseClient.updateLastEnterprise(enterpriseId);
          if (!isLatest()) throw new Error("Another enterprise was chosen meanwhile.");
          // The cookie must be set first, because the service's web pages reload when the store changes.
          await guardedDispatch(setEnterpriseCookie(enterpriseId));
          guardedDispatch(actions.checkoutEnterprise(enterpriseId));
          const loads = [
            loadUserRoles(),
            loadUserAuthorisedTokens(),
            loadCollaborationDataMetas(),
            loadStaffViewsIfNeed([getCurrentUserId(getState())]),
          ];
          await Promise.all(
            loads.map(async (load: Thunk<Promise<Result<unknown>>>) => {
              // Many screens rely on this data, and none of them would request it again.
              if (!hasFinalResult(await guardedDispatch(load))) void guardedDispatch(retryUntilDone(load));
            }),
          );
          return true as const;
        },
        (state) => `${getCurrentUserId(state)}/${isLatest()}`,
      ),
    );
    if (isLatest()) latestSwitch = undefined;
    return result;
  };

/** Enters an enterprise whose invitation was just accepted, after loading its record, which is not stored yet. */
export const checkoutJoinedEnterprise =
  (enterpriseId: Id): Thunk<Promise<Result<true>>> =>
  async (dispatch) => {
    await dispatch(getEnterprisesByUserId());
    return dispatch(checkoutEnterprise(enterpriseId));
  };

/** Creates an enterprise without entering it: `checkoutEnterprise` does that. */
export const createEnterprise = (body: EnterpriseBody) =>
  request(async (dispatch) => {
    const enterprise = await EnterpriseClient.createEnterprise(body);
    dispatch(actions.addEnterprise(enterprise));
    return enterprise;
  }, getCurrentUserId);

/** Loads the current enterprise's record and summary. */
export const loadEnterprise = () =>
  request(async (dispatch, getState) => {
    const enterpriseId = getCurrentEnterpriseId(getState());
    await Promise.all([
      dispatch(getEnterpriseById(enterpriseId)),
      dispatch(loadEnterpriseSummary(enterpriseId)),
    ]);
    return true;
  });

export const getEnterpriseById = (enterpriseId: Id) =>
  request(async (dispatch, getState) => {
    const enterprise = await EnterpriseClient.getEnterpriseById(enterpriseId);
    const changes = [actions.updateEnterprise({ [enterpriseId]: enterprise })];
    const isCurrent = enterpriseId === getCurrentEnterpriseId(getState());
    dispatch(batchActions(isCurrent ? [actions.receivedCurrentEnterprise(enterprise), ...changes] : changes));
    return enterprise;
  });

/** Returns the enterprise from the store, or loads it when one of the fields is empty there. */
export const loadEnterpriseIfNeedFields =
  (
    enterpriseId: Id,
    fields: (keyof EnterpriseInfo)[] = ["creator_id"],
  ): Thunk<Promise<Result<EnterpriseInfo>>> =>
  async (dispatch, getState) => {
    const stored = getEnterpriseInfo(getState(), enterpriseId);
    const isFilled = stored && fields.every((field) => stored[field]);
    return isFilled ? { data: stored } : dispatch(getEnterpriseById(enterpriseId));
  };

export const loadEnterpriseSummary = (enterpriseId: Id) =>
  request(async (dispatch) => {
    const summary = await EnterpriseClient.loadEnterpriseSummary(enterpriseId);
    dispatch(actions.receivedEnterpriseSummary(summary));
    return summary;
  });

/** Loads the administrators of the current enterprise. */
export const getEnterpriseAdmins = () =>
  once(
    "enterpriseAdmins",
    request(async (dispatch, getState) => {
      const enterpriseId = getCurrentEnterpriseId(getState());
      const admins = await EnterpriseClient.getEnterpriseAdmins(enterpriseId);
      const adminIds = admins.map(({ user_id }) => user_id);
      dispatch(batchActions([receivedStaffs(enterpriseId, admins), actions.receivedAdminIds(adminIds)]));
      return admins;
    }),
  );

export const loadEnterpriseDingtalkInfo = () =>
  request(async (dispatch, getState) => {
    const info = await EnterpriseClient.loadEnterpriseDingtalkInfo(getCurrentEnterpriseId(getState()));
    dispatch({ type: EnterpriseTypes.RECEIVED_DINGTALK_INFO, data: info });
    return info;
  });

// These changes reach the store through events from the service.

/** Changes the current enterprise; `mode` "single" changes one value. */
export const modifyEnterprise = (changes: Partial<EnterpriseBody>, mode: "single" | "full" = "full") =>
  change("enterprise", (enterpriseId) => EnterpriseClient.modifyEnterprise(changes, enterpriseId, mode));

export const syncEnterpriseRoles = (enterpriseId: Id) =>
  ask(() => EnterpriseClient.syncEnterpriseRoles(enterpriseId));

/** Schedules the removal of the enterprise, which `preventCancelEnterprise` can stop until then. */
export const cancelEnterprise = (enterpriseId: Id, verifyCode: string) =>
  ask(() => EnterpriseClient.cancelEnterprise(enterpriseId, verifyCode));

export const preventCancelEnterprise = (enterpriseId: Id) =>
  ask(() => EnterpriseClient.preventCancelEnterprise(enterpriseId));
