import {
  useDispatch as useAnyDispatch,
  useSelector as useAnySelector,
  useStore as useAnyStore,
} from "react-redux";

import type { AppStore, Dispatch, RootState } from "./types";

export const useDispatch = useAnyDispatch.withTypes<Dispatch>();
export const useSelector = useAnySelector.withTypes<RootState>();
/** For what follows the store by itself. */
export const useStore = useAnyStore.withTypes<AppStore>();
