import type { DataMeta } from "@/records/definitions";

import type { Action } from "../action";
import {
  addedCollaborationDataMeta,
  receivedCollaborationDataMetas,
  receivedStaffDataMeta,
  updatedCollaborationDataMeta,
} from "./actions";
import { reducer } from "./reducer";
import { resetEntrances } from "../entrances/actions";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);
const dataMeta = (type: string) => ({ type, name: "" }) as DataMeta;

it("changes only loaded definitions, and resets them with the entrances", () => {
  expect(reduce(addedCollaborationDataMeta(dataMeta("Task"))).collaboration).toBeNull();
  const state = reduce(
    receivedStaffDataMeta(dataMeta("Staff")),
    receivedCollaborationDataMetas([dataMeta("Task")]),
    addedCollaborationDataMeta(dataMeta("Project")),
    updatedCollaborationDataMeta({ type: "Task", name: "new" }),
    updatedCollaborationDataMeta({ type: "unknown", name: "new" }),
  );
  expect(state.collaboration).toMatchObject({
    Task: { type: "Task", name: "new" },
    Project: dataMeta("Project"),
  });
  expect(reducer(state, resetEntrances())).toEqual({ staff: null, collaboration: null });
});
