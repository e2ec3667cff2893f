import { Alert, AppState } from "react-native";

import { alert } from "./alert";

test("a dialog that is requested in the background appears when the user returns", async () => {
  const show = jest.spyOn(Alert, "alert").mockReturnValue();
  const listen = jest.mocked(AppState.addEventListener);
  AppState.currentState = "background";
  alert("发送失败");
  expect(show).not.toHaveBeenCalled();
  listen.mock.calls.forEach(([, listener]) => (listener as (state: string) => void)("active"));
  await null;
  await null;
  expect(show).toHaveBeenCalledTimes(1);
});
