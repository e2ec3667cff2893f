import type { ObjectiveInfo, ObjectivePlan } from "@/records/objectives";

import type { Action } from "../action";
import {
  increaseObjectivesChildrenNum,
  receivedObjectiveIdsInYear,
  receivedObjectiveList,
  receivedObjectivePlanIdsInObjective,
  receivedObjectivePlans,
  removedObjectivePlanIdsInObjectiveByObjectivePlanIds,
  updatedObjectiveIdsInYear,
  updatedObjectiveList,
} from "./actions";
import { reducer } from "./reducer";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

it("adds objectives only to years that are loaded", () => {
  const state = reduce(
    receivedObjectiveIdsInYear(2024, []),
    updatedObjectiveIdsInYear({ 2024: ["a"], 2025: ["b"] }),
  );
  expect(state.objectiveIdsInYear).toEqual({ 2024: ["a"] });
});

it("changes stored objectives only", () => {
  const known = reduce(receivedObjectiveList([{ id: "a", name: "A" } as ObjectiveInfo]));
  expect(reducer(known, updatedObjectiveList([{ id: "unknown", name: "" }]))).toBe(known);
});

it("fills in missing amounts of a plan with 0", () => {
  const { objectivePlans } = reduce(
    receivedObjectivePlans({ 1: { id: 1, plan_amount: 5 } as ObjectivePlan }),
  );
  expect(objectivePlans[1]).toEqual({
    id: 1,
    plan_amount: 5,
    children_plan_amount: 0,
    finished_amount: 0,
  });
});

it("removes deleted plans from every objective", () => {
  const known = reduce(receivedObjectivePlanIdsInObjective({ a: [1, 2], b: [3] }));
  const state = reducer(known, removedObjectivePlanIdsInObjectiveByObjectivePlanIds([1]));
  expect(state.objectivePlanIdsInObjective).toEqual({ a: [2], b: [3] });
  expect(state.objectivePlanIdsInObjective.b).toBe(known.objectivePlanIdsInObjective.b);
});

it("counts one more child of each stored objective, even if it is named twice", () => {
  const known = reduce(receivedObjectiveList([{ id: "a", children_num: 2 }, { id: "b" }] as ObjectiveInfo[]));
  const { objectives } = reducer(known, increaseObjectivesChildrenNum(["a", "b", "a", "unknown"]));
  expect(objectives).toMatchObject({ a: { children_num: 3 }, b: { children_num: 1 } });
  for (const ids of [["unknown"], []]) expect(reducer(known, increaseObjectivesChildrenNum(ids))).toBe(known);
});
