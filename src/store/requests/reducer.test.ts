import { FileTypes, GeneralTypes, UserTypes } from "@/constants/actionTypes";

import type { Action } from "../action";
import { reducer } from "./reducer";
import { reducer as websocket } from "../websocket/reducer";

const after = (...actions: Action[]) =>
  actions.reduce(reducer, undefined as Parameters<typeof reducer>[0]) as ReturnType<typeof reducer>;

test("the state of a request changes when it starts, fails or succeeds, and a logout resets it", () => {
  const failed: Action = { type: UserTypes.LOGIN_FAILURE, error: "wrong code" };
  const login = (...actions: Action[]) => after(...actions).users.login;
  expect(login({ type: UserTypes.LOGIN_REQUEST }, failed)).toEqual({
    status: "failure",
    error: "wrong code",
  });
  expect(login(failed, { type: UserTypes.LOGIN_REQUEST })).toEqual({
    status: "started",
    error: "wrong code",
  });
  expect(login(failed, { type: UserTypes.LOGIN_SUCCESS })).toEqual({ status: "success", error: null });

  const left = after(failed, { type: UserTypes.LOGOUT_SUCCESS });
  expect(left.users.login).toEqual({ status: "not_started", error: null });
  expect(left.users.logout.status).toBe("success");
});

test.each([
  ["a text", "too large", "too large"],
  ["an ordinary error", new Error("too large"), "too large"],
  [
    "a translatable error",
    Object.assign(new Error("no answer"), { intl: { id: "mobile.no_answer" }, url: "/files" }),
    { intl: { id: "mobile.no_answer" }, url: "/files" },
  ],
])("the error of a failed upload is stored as plain data: %s", (_, error, expected) => {
  const upload = after({ type: FileTypes.UPLOAD_FILES_FAILURE, error });
  expect(upload.files.uploadFiles).toStrictEqual({ status: "failure", error: expected });
});

test("repeated socket events do not change the connection times", () => {
  const opened = (timestamp: number): Action => ({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp });
  const failed = (timestamp: number): Action => ({
    type: GeneralTypes.WEBSOCKET_FAILURE,
    timestamp,
    error: 3,
  });
  const closed: Action = { type: GeneralTypes.WEBSOCKET_CLOSED, timestamp: 9 };
  const actions = [failed(1), opened(2), opened(3), failed(4), failed(5)];
  expect(actions.reduce(websocket, undefined as Parameters<typeof websocket>[0])).toEqual({
    connected: false,
    lastConnectAt: 2,
    lastDisconnectAt: 4,
  });
  expect(after(...actions).general.websocket).toEqual({ status: "failure", error: 3 });
  expect(after(...actions, closed).general.websocket).toEqual({ status: "not_started", error: null });
});
