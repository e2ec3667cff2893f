import { rest } from "@/client/requests";

import type { Dispatch, GetState } from "../types";
import { logError } from "./logError";
import { reducer } from "./reducer";

const report = jest.spyOn(rest, "logClientError");

async function log(error: Error) {
  const dispatch = jest.fn();
  await logError(error)(dispatch as Dispatch, jest.fn() as GetState);
  return dispatch.mock.calls.map(([action]) => action);
}

beforeEach(() => report.mockReset().mockRejectedValue(new Error("offline")));

test("an error of the app is reported and recorded, even when the report fails", async () => {
  const [action] = await log(new TypeError("x is undefined"));
  expect(JSON.parse(report.mock.calls[0]![0])).toMatchObject({
    name: "TypeError",
    message: "x is undefined",
  });
  expect(reducer([], action)).toMatchObject([{ displayable: false, error: { message: "x is undefined" } }]);
});

test("an error that holds what JSON cannot is recorded without it", async () => {
  const error = Object.assign(new Error("odd"), { cause: {} });
  error.cause = error;
  const [action] = await log(error);
  expect(JSON.parse(JSON.stringify(action))).toMatchObject({ error: { name: "Error", message: "odd" } });
});

test("what the service knows or cannot hear is only recorded, and an ended session not even that", async () => {
  expect(
    await log(Object.assign(new Error("denied"), { server_error_id: "invalid_authority" })),
  ).toHaveLength(1);
  expect(await log(Object.assign(new Error(), { stack: "TypeError: Failed to fetch" }))).toHaveLength(1);
  const ended = { server_error_id: "api.context.session_expired.app_error" };
  expect(await log(Object.assign(new Error("ended"), ended))).toHaveLength(0);
  expect(await log(Object.assign(new Error("too late"), { isOutdated: true }))).toHaveLength(0);
  expect(report).not.toHaveBeenCalled();
});
