import { createSelector } from "reselect";

import type { DataMeta } from "@/records/definitions";

import type { RootState } from "../types";

// Null until they are loaded.

/** The fields of staff records. */
export const getStaffDataMeta = (state: RootState) => state.entities.dataMetas.staff;

/** The fields of tasks and projects, by type. */
export const getCollaborationDataMetas = (state: RootState) => state.entities.dataMetas.collaboration;

export const getCollaborationDataMetaByKey = (state: RootState, type: string) =>
  getCollaborationDataMetas(state)?.[type];

/** A field that every task has, unless the company has given it up. */
export const makeGetCollaborationDefaultDataField = () =>
  createSelector(
    (state: RootState) => getCollaborationDataMetaByKey(state, "Task"),
    (_: RootState, fieldId: string) => fieldId,
    (dataMeta, fieldId) => dataMeta?.fields.find(({ id }) => id === fieldId),
  );

type DataMetas = Record<string, DataMeta | undefined>;

/** Without the types that the company has given up. */
export const getExistDataMetas = (dataMetas: DataMetas | null): DataMetas | null =>
  dataMetas &&
  Object.fromEntries(Object.entries(dataMetas).filter(([, dataMeta]) => dataMeta && !dataMeta.delete_at));
