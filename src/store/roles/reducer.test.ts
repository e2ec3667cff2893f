import type { Action } from "../action";
import {
  addedUserAuthorisedTokens,
  addedUserRoles,
  receivedAuthorisedTokens,
  receivedUserRoles,
  removedUserAuthorisedTokens,
  removedUserRoles,
} from "./actions";
import { reducer } from "./reducer";
import { checkoutEnterprise } from "../enterprise/actions";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

it("changes only loaded roles and tokens, and resets them with the enterprise", () => {
  const early = reduce(addedUserRoles(["Admin"]), addedUserAuthorisedTokens(["a"]));
  expect(early).toEqual({ roles: null, authorisedTokens: null });

  const loaded = reduce(
    receivedUserRoles(["Member"]),
    receivedAuthorisedTokens([]),
    addedUserRoles(["Admin"]),
    addedUserAuthorisedTokens(["a", "b"]),
    removedUserRoles({ Member: true }),
    removedUserAuthorisedTokens(["a"]),
  );
  expect(loaded).toEqual({ roles: ["Admin"], authorisedTokens: new Set(["b"]) });
  expect(reducer(loaded, checkoutEnterprise("e"))).toEqual(early);
});
