import { verifyPassword } from "@/actions/session/account";
import { isValidPassword } from "@/common/validators";
import { prompt } from "@/navigation/alert";
import { getWorkingScreenId } from "@/navigation/nav";
import type { Thunk } from "@/store/types";

/**
 * Asks for the user's password before a protected action. Resolves to the password if it is correct and the user is
 * still on the page that asks. When the password is wrong or cannot be checked, `showError` is called with the id of
 * the error.
 */
export const askPassword =
  (
    componentId: string,
    hint: string,
    showError: (errorId: string) => void,
  ): Thunk<Promise<string | undefined>> =>
  async (dispatch) => {
    const password = await prompt("验证密码", hint, { secureTextEntry: true, placeholder: "请输入密码" });
    if (password === null) return undefined;
    if (!isValidPassword(password)) {
      showError("invalid_password");
      return undefined;
    }
    const { data, error } = await dispatch(verifyPassword(password));
    if (getWorkingScreenId() !== componentId) return undefined;
    if (error) showError(error.server_error_id ?? error.message);
    return data?.status === "OK" ? password : undefined;
  };
