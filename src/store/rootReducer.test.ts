import { UserTypes } from "@/constants/actionTypes";

import type { Action } from "./action";
import { checkoutEnterprise } from "./enterprise/actions";
import { createInitialState, rootReducer, type RootState } from "./rootReducer";

type Entities = Record<string, Record<string, unknown>>;

/** Returns a slice whose fields all hold old data. Some slices are a single map of records instead. */
function makeOldSlice(slice: Record<string, unknown>) {
  const fields = Object.entries(slice);
  if (!fields.length) return { old: {} };
  return Object.fromEntries(fields.map(([name, value]) => [name, Array.isArray(value) ? [] : { old: {} }]));
}

/** Returns the fields of the entities that still hold old data after the action. */
function findKeptFields(action: Action) {
  const state = createInitialState();
  const old: Entities = {};
  for (const [name, slice] of Object.entries(state.entities as unknown as Entities))
    old[name] = makeOldSlice(slice);
  const next = rootReducer({ ...state, entities: old } as unknown as RootState, action);
  const entities = next.entities as unknown as Entities;
  return Object.entries(old).flatMap(([name, slice]) =>
    Object.entries(slice)
      .filter(([field, value]) => {
        const nextValue = entities[name]![field];
        return nextValue === value || "old" in Object(nextValue);
      })
      .map(([field]) => `${name}.${field}`),
  );
}

const ofThisDevice = ["general.appState", "general.deviceToken", "general.currentPath"];
const neverRemoved = [
  // The members who are typing are removed after a few seconds in any case.
  "typing.old",
  "commands.commands",
  "commands.orderedCommandKeys",
  "dingtalk.conversationInfo",
];
const ofTheUser = /^(general|users|emojis|alerts|guides|search)\./;
const ofAllCompanies = [
  "posts.enterprisePostSummaries",
  "posts.groupPendingIds",
  "enterprise.enterprises",
  "notices.notices",
  "notices.sendings",
  "notices.unconfirmedSendingIds",
  "steps.unsent",
];

test("a sign-out removes all data of the user", () => {
  const kept = findKeptFields({ type: UserTypes.LOGOUT_SUCCESS } as Action);
  expect(kept).toEqual([...ofThisDevice, ...neverRemoved]);
});

test("a switch of the company removes all data of the previous one", () => {
  const kept = findKeptFields(checkoutEnterprise("next"));
  const expected = new Set([...ofAllCompanies, ...neverRemoved]);
  expect(new Set(kept.filter((name) => !ofTheUser.test(name)))).toEqual(expected);
});
