import type { FoundStaff } from "@/client/routes/messaging";

import { clearTerms, receiveTerm } from "./actions";
import { reducer } from "./reducer";

it("keeps a repeated term in its place, and opened results when typed terms are cleared", () => {
  const opened = { type: "staff" as const, term: "u", data: { user_id: "u" } as FoundStaff };
  const typed = (term: string) => ({ type: "keyword" as const, term });
  const state = [
    receiveTerm("e", typed("a"), false),
    receiveTerm("e", opened, true),
    receiveTerm("e", typed("b"), false),
    receiveTerm("e", typed("a"), false),
  ].reduce(reducer, undefined as never);
  expect(state.recent.e).toEqual([typed("b"), typed("a"), opened]);
  expect(reducer(state, clearTerms("e")).recent.e).toEqual([opened]);
});
