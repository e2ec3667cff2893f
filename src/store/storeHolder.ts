import type { Persistor } from "./persistence";
import type { AppStore } from "./types";

/** The single store and its persistor, for code outside components. Both are null until the store is configured. */
export const StoreHolder: { store: AppStore | null; persistor: Persistor | null } = {
  store: null,
  persistor: null,
};
