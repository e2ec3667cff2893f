import { WebsocketEvents } from "@/constants/domain";

import { reducer } from "./reducer";

const typing = (userId: string, now: number) => ({
  type: WebsocketEvents.TYPING,
  data: { id: "c", userId, now },
});
const stop = (userId: string, now: number) => ({
  type: WebsocketEvents.STOP_TYPING,
  data: { id: "c", userId, now },
});

it("ignores a stop that is older than the latest typing", () => {
  const both = [typing("a", 1), typing("b", 2), typing("a", 5)].reduce(reducer, {});
  expect(reducer(both, stop("a", 4))).toBe(both);
  expect([stop("a", 5), stop("b", 7)].reduce(reducer, both)).toEqual({});
});
