import { applyMiddleware, legacy_createStore as createStore } from "redux";

import type { Action } from "@/store/action";
import { createMiddlewares } from "@/store/middleware";
import { rootReducer } from "@/store/rootReducer";
import type { AppStore } from "@/store/types";

/** A store as the app has it, after these actions. */
export function makeStore(...actions: Action[]): AppStore {
  const store = createStore(rootReducer, applyMiddleware(...createMiddlewares())) as AppStore;
  // Plain actions wait until the stored state is back.
  store.dispatch({ type: "persist/REHYDRATE" });
  actions.forEach((action) => store.dispatch(action));
  return store;
}
