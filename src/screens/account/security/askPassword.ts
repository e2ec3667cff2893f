import { verifyPassword } from "@/actions/session/account";
import { isValidPassword } from "@/common/validators";
import { prompt } from "@/navigation/alert";
import { getWorkingScreenId } from "@/navigation/nav";
import type { Thunk } from "@/store/types";

/**
 * Asks for the user's password before a protected action. Resolves to the password if it is correct and the user is
 * still on the page that asks. When the password is refused, `tell` is called with the service's error id.
 */
export const askPassword =
  (componentId: string, hint: string, tell: (errorId: string) => void): Thunk<Promise<string | undefined>> =>
  async (dispatch) => {
    const password = await prompt("验证密码", hint, { secureTextEntry: true, placeholder: "请输入密码" });
    if (password === null) return undefined;
    if (!isValidPassword(password)) {
      tell("invalid_password");
      return undefined;
    }
    const { data, error } = await dispatch(verifyPassword(password));
    if (getWorkingScreenId() !== componentId) return undefined;
    if (error) tell(error.server_error_id ?? error.message);
    return data?.status === "OK" ? password : undefined;
  };
