import type { CollaborationEntrance } from "@/records/tasks";

import type { Action } from "../action";
import { addedEntrances, deletedEntrances, receivedEntrances, updatedEntrances } from "./actions";
import { sortQuickCollaborationEntrances } from "./entranceRecords";
import { reducer } from "./reducer";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const entrance = (id: string, fields: Partial<CollaborationEntrance> = {}) =>
  ({ id, data_meta_type: "", order: null, create_at: 0, ...fields }) as CollaborationEntrance;

it("keeps entrances by their key once they are loaded", () => {
  const ofType = entrance("", { data_meta_type: "Task" });
  expect(reduce(addedEntrances([ofType])).collaborationEntrances).toBeNull();
  const state = reduce(
    receivedEntrances([]),
    addedEntrances([ofType, entrance("a"), entrance("b")]),
    updatedEntrances([{ data_meta_type: "Task", name: "new" }, { id: "unknown" }]),
    deletedEntrances(["b"]),
  );
  expect(state.collaborationEntrances).toEqual({ Task: { ...ofType, name: "new" }, a: entrance("a") });
});

it("sorts ordered entrances first, then own ones, then the default ones", () => {
  const sorted = sortQuickCollaborationEntrances([
    entrance("overdue", { create_at: 9 }),
    entrance("old", { create_at: 1 }),
    entrance("second", { order: 2 }),
    entrance("today_todo"),
    entrance("new", { create_at: 2 }),
    entrance("first", { order: 0 }),
  ]);
  expect(sorted.map(({ id }) => id)).toEqual(["first", "second", "new", "old", "today_todo", "overdue"]);
});
