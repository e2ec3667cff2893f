import { EnterpriseTypes, UserTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { Invite, User } from "@/records/organisation";

import type { Action } from "../action";
import { EMPTY, fillRecord } from "../fillRecords";
import { changeEntries, reduceNextState } from "../reducerHelpers";

export interface UsersState {
  currentUserId: Id | "";
  profiles: Record<Id, User | undefined>;
  /** Whether the user is signed in on a desktop too. */
  desktopOnline: boolean;
  /** Invitations addressed to the user, in the order in which they were received. */
  inviteList: Invite[];
}

const initialState: UsersState = { currentUserId: "", profiles: {}, desktopOnline: false, inviteList: [] };

export function reducer(state = initialState, action: Action): UsersState {
  const next = (changes: Partial<UsersState>) => reduceNextState({ ...state, ...changes }, state);

  switch (action.type) {
    case UserTypes.RECEIVED_ME:
      return next({ currentUserId: action.data.id });
    case UserTypes.RECEIVED_MY_PROFILES:
      return next({ profiles: receiveProfile(state.profiles, fillRecord(action.data, EMPTY.user)) });
    case UserTypes.RECEIVED_MODIFIED_PHONE: {
      const { user_id, phone } = action.data;
      return next({ profiles: updateProfile(state.profiles, user_id, () => ({ phone })) });
    }
    case UserTypes.RECEIVED_GUIDE_CATEGORY:
      return next({
        profiles: updateProfile(state.profiles, action.userId, ({ props }) => ({
          props: { ...props, guide_categories: [...(props?.guide_categories ?? []), action.category] },
        })),
      });
    case UserTypes.RECEIVED_GUIDE_PUSHES:
      if (!Object.keys(action.guidePushes ?? {}).length) return state;
      return next({
        profiles: updateProfile(state.profiles, action.userId, ({ props }) => ({
          props: { ...props, guide_pushes: { ...props?.guide_pushes, ...action.guidePushes } },
        })),
      });
    case EnterpriseTypes.CHECKOUT_ENTERPRISE: {
      const last_enterprise_id = action.data;
      if (state.profiles[state.currentUserId]?.props?.last_enterprise_id === last_enterprise_id) return state;
      return next({
        profiles: updateProfile(state.profiles, state.currentUserId, ({ props }) => ({
          props: { ...props, last_enterprise_id },
        })),
      });
    }
    case UserTypes.RECEIVED_DESKTOP_ONLINE:
      return next({ desktopOnline: action.data });
    case UserTypes.RECEIVED_INVITE_LIST:
      return next({ inviteList: action.data });
    case UserTypes.REMOVE_INVITE:
    case UserTypes.REMOVE_INVITES: {
      const removed = new Set([action.data].flat());
      const rest = state.inviteList.filter((invite) => !removed.has(invite.invite_id));
      return rest.length === state.inviteList.length ? state : next({ inviteList: rest });
    }
    case UserTypes.APPEND_INVITE: {
      const others = state.inviteList.filter((invite) => invite.enterprise_id !== action.data.enterprise_id);
      return next({ inviteList: [...others, action.data] });
    }
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

function receiveProfile(profiles: UsersState["profiles"], user: User) {
  const stored = profiles[user.id];
  if (!stored) return { ...profiles, [user.id]: user };
  const { terms_of_service_id, terms_of_service_create_at } = stored;
  return { ...profiles, [user.id]: { ...user, terms_of_service_id, terms_of_service_create_at } };
}

const updateProfile = (profiles: UsersState["profiles"], userId: Id, change: (user: User) => Partial<User>) =>
  changeEntries(profiles, [userId], (user) => user && { ...user, ...change(user) });
