import { EnterpriseTypes } from "@/constants/actionTypes";

import { receivedLastEventAt } from "./actions";
import { reducer } from "./reducer";

it("moves both event times forward only, and resets them with the enterprise", () => {
  const state = [
    receivedLastEventAt({ queueAt: 5, overrideAt: 5 }),
    receivedLastEventAt({ queueAt: 9, overrideAt: 2 }),
  ].reduce(reducer, undefined as never);
  expect(state.lastEventAt).toEqual({ queueAt: 9, overrideAt: 5 });

  const switched = reducer(state, { type: EnterpriseTypes.CHECKOUT_ENTERPRISE, data: "e" });
  expect(switched.lastEventAt).toEqual({ queueAt: 0, overrideAt: 0 });
});
