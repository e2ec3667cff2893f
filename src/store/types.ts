import type { Store } from "redux";

import type { Action } from "./action";
import type { RootState } from "./rootReducer";

export type { RootState };
export type GetState = () => RootState;

/** An asynchronous action: a function that receives the store's `dispatch` and `getState`. */
export type Thunk<R> = (dispatch: Dispatch, getState: GetState) => R;

export interface Dispatch {
  <R>(thunk: Thunk<R>): R;
  <A extends Action>(action: A): A;
}

export type AppStore = Store<RootState, Action> & { dispatch: Dispatch };
