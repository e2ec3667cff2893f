import { GeneralTypes } from "@/constants/actionTypes";
import { makeStore } from "@/testing/makeStore";

import { hasNewPermissions, isCompatibleWithJoinViewTeamPermissions } from "./selectors";

test.each([
  ["", false, false],
  ["4.7.9-dev", false, false],
  ["4.8.0", false, false],
  ["4.8.0-dev", true, false],
  ["4.8.1.2345.e6f", true, false],
  ["4.8.1.23", false, false],
  ["4.8.12.2345", false, false],
  ["4.10.0", true, false],
  ["5.8.0.1234", true, true],
  ["5.9.0", true, false],
  ["5.9.0.dev", true, true],
  ["5.10.0.5.10.1.abc", true, true],
])("server version %j has the new permissions: %j, and the team permissions: %j", (version, ...expected) => {
  const state = makeStore({ type: GeneralTypes.RECEIVED_SERVER_VERSION, data: version }).getState();
  expect([hasNewPermissions(state), isCompatibleWithJoinViewTeamPermissions(state)]).toEqual(expected);
});
