import { UserTypes } from "@/constants/actionTypes";
import type { Id, Ms } from "@/records/common";
import type { Invite, User } from "@/records/organisation";

export const receivedDesktopOnline = (online: boolean) => ({
  type: UserTypes.RECEIVED_DESKTOP_ONLINE,
  data: online,
});

export const receivedModifiedPhone = (user: { user_id: Id; phone: string }) => ({
  type: UserTypes.RECEIVED_MODIFIED_PHONE,
  data: user,
});

export const receivedGuideCategory = (userId: Id, category: string) => ({
  type: UserTypes.RECEIVED_GUIDE_CATEGORY,
  userId,
  category,
});

export const receivedGuidePushes = (userId: Id, guidePushes: Record<string, Ms>) => ({
  type: UserTypes.RECEIVED_GUIDE_PUSHES,
  userId,
  guidePushes,
});

export const removeInvite = (inviteId: Id) => ({ type: UserTypes.REMOVE_INVITE, data: inviteId });

export const removeInvites = (ids: Id[]) => ({ type: UserTypes.REMOVE_INVITES, data: ids });

export const appendInvite = (invite: Invite) => ({ type: UserTypes.APPEND_INVITE, data: invite });

type Creators = typeof import("./actions");

export type UsersAction =
  | ReturnType<Creators[keyof Creators]>
  | { type: typeof UserTypes.RECEIVED_ME; data: User }
  | { type: typeof UserTypes.RECEIVED_MY_PROFILES; data: User }
  | { type: typeof UserTypes.RECEIVED_INVITE_LIST; data: Invite[] };
