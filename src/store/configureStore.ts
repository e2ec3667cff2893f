import { applyMiddleware, legacy_createStore as createStore } from "redux";

import type { DocumentStorage } from "@/platform/documentStorage";

import { createMiddlewares } from "./middleware";
import { persistStore } from "./persistence";
import { rootReducer } from "./rootReducer";
import { StoreHolder } from "./storeHolder";
import type { AppStore } from "./types";

/** Creates the single store of the process. Actions dispatched before the stored state is restored are held back. */
export function configureStore(storage: DocumentStorage) {
  const store = createStore(rootReducer, applyMiddleware(...createMiddlewares())) as AppStore;
  const persistor = persistStore(store, storage);
  Object.assign(StoreHolder, { store, persistor });
  return { store, persistor };
}
