import type { Persistor } from "./persistence";
import type { AppStore } from "./types";

/** The one store, for code outside the screens. Both are null until the store is configured. */
export const StoreHolder: { store: AppStore | null; persistor: Persistor | null } = {
  store: null,
  persistor: null,
};
