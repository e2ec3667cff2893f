import { appVersion } from "@/platform/deviceInfo";
import type { RootState } from "./rootReducer";
import { createInitialState } from "./rootReducer";

/** An empty store for the user who is signed in: what a purge leaves. */
export function getStateForReset(state: RootState): RootState {
  const initial = createInitialState();
  const { general, users } = state.entities;
  const profile = users.profiles[users.currentUserId];
  return {
    ...initial,
    app: { ...state.app, previousVersion: appVersion },
    device: state.device,
    errors: state.errors,
    entities: {
      ...initial.entities,
      general: { ...general, lastEventAt: initial.entities.general.lastEventAt },
      users: {
        ...initial.entities.users,
        currentUserId: users.currentUserId,
        profiles: profile ? { [profile.id]: profile } : {},
      },
    },
    views: {
      ...initial.views,
      selectServer: state.views.selectServer,
      root: { ...initial.views.root, hydrationComplete: true },
    },
  };
}

/** The same for a user who goes on working in the enterprise, with the socket open: what a clearing of the cache leaves. */
export function getStateForClear(state: RootState): RootState {
  const reset = getStateForReset(state);
  const { currentEnterpriseId } = state.entities.enterprise;
  return {
    ...reset,
    requests: state.requests,
    websocket: state.websocket,
    entities: { ...reset.entities, enterprise: { ...reset.entities.enterprise, currentEnterpriseId } },
  };
}
