import { logout } from "@/actions/session/signIn";
import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import { getGroupPendingIds } from "@/store/posts/selectors";
import type { Thunk } from "@/store/types";

/** Afterwards the app starts anew; when it failed, the user stays where he is. */
export const signOut = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  if (getGroupPendingIds(getState()).length && !(await mayLoseMessages())) return;
  const { error } = await dispatch(logout());
  if (error) await showOperateResult(false, "请稍后重试");
};

const mayLoseMessages = () =>
  new Promise<boolean>((resolve) =>
    alert("有消息尚未发送", "退出登录后，这些消息将会丢失。", [
      { text: "取消", style: "cancel", onPress: () => resolve(false) },
      { text: "退出登录", style: "destructive", onPress: () => resolve(true) },
    ]),
  );
