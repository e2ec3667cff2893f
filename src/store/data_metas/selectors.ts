import type { DataMeta } from "@/records/definitions";

import type { RootState } from "../types";

// Null until they are loaded.

/** The fields of staff records. */
export const getStaffDataMeta = (state: RootState) => state.entities.dataMetas.staff;

/** The fields of tasks and projects, by type. */
export const getCollaborationDataMetas = (state: RootState) => state.entities.dataMetas.collaboration;

export const getCollaborationDataMetaByKey = (state: RootState, type: string) =>
  getCollaborationDataMetas(state)?.[type];

type DataMetas = Record<string, DataMeta | undefined>;

/** Without the types that the company has given up. */
export const getExistDataMetas = (dataMetas: DataMetas | null): DataMetas | null =>
  dataMetas &&
  Object.fromEntries(Object.entries(dataMetas).filter(([, dataMeta]) => dataMeta && !dataMeta.delete_at));
