import { verifyPassword } from "@/actions/session/account";
import { isValidPassword } from "@/common/validators";
import { prompt } from "@/navigation/alert";
import { getWorkingScreenId } from "@/navigation/nav";
import type { Thunk } from "@/store/types";

/**
 * Asks the user for his password before something that only he may do. Resolves to it when it is right and he is still
 * on the page that asks. `tell` hears of a refusal, by the service's error id.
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
