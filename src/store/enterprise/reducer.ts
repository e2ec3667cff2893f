import { EnterpriseTypes, UserTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { EnterpriseInfo, EnterpriseSummary } from "@/records/organisation";

import type { Action } from "../action";
import { removeArrayFromArray } from "../dataHelpers";
import { EMPTY, fillChanges, fillRecord, fillRecords } from "../fillRecords";
import { combineArray, handleReducerIds, reduceNextState } from "../reducerHelpers";

export interface EnterpriseState {
  /** The user's enterprises in the order of the service. A new enterprise is put first. */
  enterprises: EnterpriseInfo[];
  /** The current enterprise's own record; empty until it is loaded. */
  enterpriseInfo: Partial<EnterpriseInfo>;
  currentEnterpriseId: Id | "";
  summary: Partial<EnterpriseSummary> | null;
  /** User ids of the administrators. */
  adminList: Id[] | null;
  /** Ids of the enterprise's invitations that have not been answered. */
  invites: Id[];
  dingtalkInfo: Record<string, unknown> | null;
  /** Increases each time the user enters or leaves an enterprise, even if it is the same one again. */
  visit: number;
}

const initialState: EnterpriseState = {
  enterprises: [],
  enterpriseInfo: {},
  currentEnterpriseId: "",
  summary: null,
  adminList: [],
  invites: [],
  dingtalkInfo: null,
  visit: 0,
};

/** The state after the user has left an enterprise. `adminList` is null so that the administrators are loaded again. */
const resetState: EnterpriseState = { ...initialState, summary: {}, adminList: null };

export function reducer(state = initialState, action: Action): EnterpriseState {
  const next = (changes: Partial<EnterpriseState>) => reduceNextState({ ...state, ...changes }, state);

  switch (action.type) {
    case EnterpriseTypes.RECEIVED_MY_ENTERPRISE_LIST:
      return next({ enterprises: fillRecord(action.data ?? [], [EMPTY.enterprise]) });
    case EnterpriseTypes.ADD_ENTERPRISE: {
      const enterprise = fillRecord(action.data, EMPTY.enterprise);
      // The list may already contain the new enterprise, if it was loaded before the response to the creation arrived.
      const others = state.enterprises.filter(({ id }) => id !== enterprise.id);
      return next({ enterprises: [enterprise, ...others] });
    }
    case EnterpriseTypes.REMOVE_ENTERPRISE: {
      const rest = state.enterprises.filter(({ id }) => id !== action.data);
      return rest.length === state.enterprises.length ? state : next({ enterprises: rest });
    }
    case EnterpriseTypes.UPDATE_ENTERPRISE:
      return next(updateRecords(state, fillRecords(action.data.map, EMPTY.enterprise, fillChanges)));
    case EnterpriseTypes.UPDATE_ENTERPRISE_PROPS: {
      const { id, props } = action.data;
      return id && props ? next(updateRecords(state, { [id]: { props } })) : state;
    }
    case EnterpriseTypes.RECEIVED_CURRENT_ENTERPRISE:
      return next({ enterpriseInfo: fillRecord(action.data, EMPTY.enterprise) });
    case EnterpriseTypes.RECEIVED_ENTERPRISE_SUMMARY:
      return next({ summary: action.enterpriseSummary });
    case EnterpriseTypes.RECEIVED_DINGTALK_INFO:
      return next({ dingtalkInfo: action.data });

    case EnterpriseTypes.RECEIVED_CURRENT_ENTERPRISE_INVITES:
      return next({ invites: action.inviteIdList ?? [] });
    case EnterpriseTypes.APPEND_CURRENT_ENTERPRISE_INVITE_IDS:
      return next({ invites: combineArray(state.invites, action.inviteIdList) });
    case EnterpriseTypes.REMOVE_CURRENT_ENTERPRISE_INVITE_ID:
      return next({ invites: removeArrayFromArray(state.invites, [action.inviteId]) });

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
      return {
        ...resetState,
        enterprises: state.enterprises,
        currentEnterpriseId: action.data,
        visit: state.visit + 1,
      };
    case UserTypes.LOGOUT_SUCCESS:
      return { ...resetState, visit: state.visit + 1 };
    default: {
      // RECEIVED_ADMIN_IDS, ADDED_ADMIN_IDS and the like.
      const adminList = handleReducerIds(state.adminList, action, "ADMIN_IDS");
      return adminList === state.adminList ? state : { ...state, adminList };
    }
  }
}

/** Applies the changes to the enterprises in the list and to the current enterprise's own record. */
function updateRecords(
  { enterprises, enterpriseInfo }: EnterpriseState,
  changes: Record<Id, Partial<EnterpriseInfo> | undefined>,
): Partial<EnterpriseState> {
  const update = <T extends Partial<EnterpriseInfo>>(enterprise: T): T => {
    const change = enterprise.id && changes?.[enterprise.id];
    return change ? { ...enterprise, ...change } : enterprise;
  };
  return {
    enterprises: reduceNextState(enterprises.map(update), enterprises),
    enterpriseInfo: update(enterpriseInfo),
  };
}
