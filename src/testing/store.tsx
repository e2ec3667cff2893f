import { render } from "@testing-library/react-native";
import type { PropsWithChildren, ReactElement } from "react";
import { Provider } from "react-redux";

import type { AppStore } from "@/store/types";

import { makeStore } from "./makeStore";

export { makeStore };

/** Creates the `wrapper` option for `renderHook`. */
export const makeStoreWrapper = (store: AppStore) =>
  function StoreWrapper({ children }: PropsWithChildren) {
    return <Provider store={store}>{children}</Provider>;
  };

export const renderWithStore = (element: ReactElement, store = makeStore()) =>
  render(element, { wrapper: makeStoreWrapper(store) });
