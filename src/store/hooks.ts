import {
  useDispatch as useAnyDispatch,
  useSelector as useAnySelector,
  useStore as useAnyStore,
} from "react-redux";

import type { AppStore, Dispatch, RootState } from "./types";

export const useDispatch = useAnyDispatch.withTypes<Dispatch>();
export const useSelector = useAnySelector.withTypes<RootState>();
/** For code that reads the store outside of rendering or subscribes to it. */
export const useStore = useAnyStore.withTypes<AppStore>();
