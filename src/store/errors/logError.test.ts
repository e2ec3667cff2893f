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

test("an app error is reported and recorded, even when the report fails", async () => {
  const [action] = await log(new TypeError("x is undefined"));
  expect(JSON.parse(report.mock.calls[0]![0])).toMatchObject({
    name: "TypeError",
    message: "x is undefined",
  });
  expect(reducer([], action)).toMatchObject([{ displayable: false, error: { message: "x is undefined" } }]);
});

test("an error with a circular cause is recorded without it", async () => {
  const error = Object.assign(new Error("odd"), { cause: {} });
  error.cause = error;
  const [action] = await log(error);
  expect(JSON.parse(JSON.stringify(action))).toMatchObject({ error: { name: "Error", message: "odd" } });
});

test("service and network errors are not reported, and an ended session is not even recorded", async () => {
  expect(
    await log(Object.assign(new Error("denied"), { server_error_id: "invalid_authority" })),
  ).toHaveLength(1);
  expect(await log(Object.assign(new Error(), { stack: "TypeError: Failed to fetch" }))).toHaveLength(1);
  const ended = { server_error_id: "api.context.session_expired.app_error" };
  expect(await log(Object.assign(new Error("ended"), ended))).toHaveLength(0);
  expect(await log(Object.assign(new Error("too late"), { isOutdated: true }))).toHaveLength(0);
  expect(report).not.toHaveBeenCalled();
});
