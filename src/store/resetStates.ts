import { appVersion } from "@/platform/deviceInfo";

import { getEnterpriseVisit } from "./enterprise/selectors";
import { keepPending } from "./posts/reducer";
import type { RootState } from "./rootReducer";
import { createInitialState } from "./rootReducer";

/** Returns the state with which another user starts after signing in on this device. */
export function getStateForNextUser(state: RootState): RootState {
  const initial = createInitialState();
  const { lastEventAt } = initial.entities.general;
  const enterprise = { ...initial.entities.enterprise, visit: getEnterpriseVisit(state) + 1 };
  return {
    ...initial,
    app: { ...state.app, previousVersion: appVersion },
    device: state.device,
    errors: state.errors,
    entities: { ...initial.entities, enterprise, general: { ...state.entities.general, lastEventAt } },
    views: {
      ...initial.views,
      selectServer: state.views.selectServer,
      // The user may already be typing in the sign-in form.
      login: state.views.login,
      root: { ...initial.views.root, hydrationComplete: true },
    },
  };
}

/** Returns the state after a purge: that of `getStateForNextUser`, with the signed-in user and their unsent input. */
export function getStateForReset(state: RootState): RootState {
  const empty = getStateForNextUser(state);
  const { posts, steps, users } = state.entities;
  const profile = users.profiles[users.currentUserId];
  return {
    ...empty,
    entities: {
      ...empty.entities,
      posts: keepPending(posts),
      steps: { ...empty.entities.steps, unsent: steps.unsent },
      users: {
        ...empty.entities.users,
        currentUserId: users.currentUserId,
        profiles: profile ? { [profile.id]: profile } : {},
      },
    },
    views: { ...empty.views, channel: state.views.channel },
  };
}

/**
 * Returns the state after the cache is cleared. Unlike after a purge, the user continues to work in the current
 * enterprise, and the socket stays open.
 */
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
