import { logout } from "@/actions/session/signIn";
import { showOperateResult } from "@/navigation/helpers";
import type { Thunk } from "@/store/types";

/** Afterwards the app starts anew; when it failed, the user stays where he is. */
export const signOut = (): Thunk<Promise<void>> => async (dispatch) => {
  const { error } = await dispatch(logout());
  if (error) await showOperateResult(false, "请稍后重试");
};
