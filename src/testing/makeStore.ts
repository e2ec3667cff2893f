import { applyMiddleware, legacy_createStore as createStore } from "redux";

import type { Action } from "@/store/action";
import { createMiddlewares } from "@/store/middleware";
import { rootReducer } from "@/store/rootReducer";
import type { AppStore } from "@/store/types";

/** Creates a store like that of the app and dispatches the given actions. */
export function makeStore(...actions: Action[]): AppStore {
  const store = createStore(rootReducer, applyMiddleware(...createMiddlewares())) as AppStore;
  // Plain actions are held back until the stored state is restored.
  store.dispatch({ type: "persist/REHYDRATE" });
  actions.forEach((action) => store.dispatch(action));
  return store;
}
