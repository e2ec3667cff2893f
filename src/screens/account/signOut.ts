import { logout } from "@/actions/session/signIn";
import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import { getUnsentPosts } from "@/store/posts/selectors";
import { getUnsentSteps } from "@/store/steps/selectors";
import type { Thunk } from "@/store/types";

/** Signs out, which returns the app to the sign-in screen. When the request fails, the current screen stays open. */
export const signOut = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const unsent = [
    ...(getUnsentPosts(getState()).length ? ["消息"] : []),
    ...(getUnsentSteps(getState()).length ? ["清单"] : []),
  ].join("和");
  if (unsent && !(await confirmLoss(unsent))) return;
  const { error } = await dispatch(logout());
  if (error) await showOperateResult(false, "请稍后重试");
};

const confirmLoss = (unsent: string) =>
  new Promise<boolean>((resolve) =>
    alert(`有${unsent}尚未发送`, `退出登录后，这些${unsent}将会丢失。`, [
      { text: "取消", style: "cancel", onPress: () => resolve(false) },
      { text: "退出登录", style: "destructive", onPress: () => resolve(true) },
    ]),
  );
