import { createSelector } from "reselect";

import type { DataMeta } from "@/records/definitions";

import type { RootState } from "../types";

// The definitions are null until they are loaded.

/** The fields of staff records. */
export const getStaffDataMeta = (state: RootState) => state.entities.dataMetas.staff;

/** The fields of tasks and projects, by type. */
export const getCollaborationDataMetas = (state: RootState) => state.entities.dataMetas.collaboration;

export const getCollaborationDataMetaByKey = (state: RootState, type: string) =>
  getCollaborationDataMetas(state)?.[type];

/** A field from the definition of the task type "Task"; undefined if the company has removed the field. */
export const makeGetCollaborationDefaultDataField = () =>
  createSelector(
    (state: RootState) => getCollaborationDataMetaByKey(state, "Task"),
    (_: RootState, fieldId: string) => fieldId,
    (dataMeta, fieldId) => dataMeta?.fields.find(({ id }) => id === fieldId),
  );

type DataMetas = Record<string, DataMeta | undefined>;

/** Returns the definitions without the types that the company has deleted. */
export const getExistDataMetas = (dataMetas: DataMetas | null): DataMetas | null =>
  dataMetas &&
  Object.fromEntries(Object.entries(dataMetas).filter(([, dataMeta]) => dataMeta && !dataMeta.delete_at));
