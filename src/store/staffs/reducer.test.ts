import type { StaffView } from "@/records/organisation";

import type { Action } from "../action";
import {
  deleteStaffByUserIds,
  receivedFieldUpdate,
  receivedModifiedPhone,
  receivedStaffsDetails,
  removeStaffsByUserIds,
} from "./actions";
import { reducer } from "./reducer";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const staff = (fields: Partial<StaffView>) => ({ user_id: "u", ...fields }) as StaffView;
const received = (fields: Partial<StaffView>, enterpriseId = "e") =>
  receivedStaffsDetails({ [enterpriseId]: { u: staff(fields) } });

it("never replaces a record by one with fewer fields", () => {
  const state = reduce(received({ name: "old", phone: "1" }), received({ name: "new", phone: "1" }));
  expect(state.profiles.e?.u?.name).toBe("new");
  expect(reducer(state, received({ name: "thin" }))).toBe(state);
});

it("updates a staff member in every enterprise", () => {
  const known = reduce(received({ role: "Admin", phone: "1" }), received({ phone: "1" }, "f"));

  const moved = reducer(known, receivedModifiedPhone({ user_id: "u", phone: "2" })).profiles;
  expect(moved).toMatchObject({
    e: { u: staff({ role: "Admin", phone: "2" }) },
    f: { u: staff({ phone: "2" }) },
  });

  const left = reducer(known, deleteStaffByUserIds(["u", "unknown"])).profiles;
  expect([left.e?.u?.delete_at, left.f?.u?.delete_at]).toEqual([expect.any(Number), expect.any(Number)]);
  expect(Object.keys(left.e ?? {})).toEqual(["u"]);

  expect(reducer(known, removeStaffsByUserIds(["u"])).profiles).toEqual({ e: {}, f: {} });
});

it("changes the fields of a stored record only", () => {
  const known = reduce(received({ name: "old" }));
  expect(reducer(known, receivedFieldUpdate("e", "u", { name: "new" })).profiles.e?.u?.name).toBe("new");
  expect(reducer(known, receivedFieldUpdate("e", "unknown", { name: "new" }))).toBe(known);
  expect(reducer(known, receivedFieldUpdate("f", "u", { name: "new" }))).toBe(known);
});
