import type { Step } from "@/records/tasks";

import type { Action } from "../action";
import {
  addUnsentStep,
  receiveOrderedStepId,
  receiveOrderedStepIds,
  receiveStep,
  receiveStepList,
  removeStep,
  updateStep,
} from "./actions";
import { reducer } from "./reducer";
import { deleteChannels } from "../channels/actions";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const step = (id: number, channel_id = "c") => ({ id, channel_id, content: "" }) as Step;

it("keeps the steps of each loaded task in order of creation", () => {
  const state = reduce(
    receiveStepList([step(4), step(8), step(12), step(5, "d")]),
    receiveOrderedStepIds("c", [8]),
    receiveOrderedStepIds("c", [12, 4]),
    receiveOrderedStepId("c", 9),
    receiveOrderedStepId("unloaded", 1),
    removeStep("c", 8),
    updateStep({ id: 4, content: "new" }),
    updateStep({ id: 99, content: "unknown" }),
  );
  expect(state.orderedStepIdsMap).toEqual({ c: [4, 9, 12] });
  expect(state.stepMap[4]?.content).toBe("new");
  expect(reducer(state, deleteChannels(["c"]))).toEqual({
    stepMap: { 5: step(5, "d") },
    orderedStepIdsMap: {},
    unsent: [],
  });
});

it("replaces one unsent step with the created one, even if that arrives twice", () => {
  const write = (id: string) => addUnsentStep({ id, channelId: "c", content: "", hasFailed: false });
  const state = reduce(
    write("1"),
    write("2"),
    receiveStep(step(5, "d")),
    receiveStep(step(4)),
    receiveStep(step(4)),
  );
  expect(state.unsent.map(({ id }) => id)).toEqual(["2"]);
});
