import type { RootState } from "../types";

// Null until they are loaded.

/** The fields of staff records. */
export const getStaffDataMeta = (state: RootState) => state.entities.dataMetas.staff;

/** The fields of tasks and projects, by type. */
export const getCollaborationDataMetas = (state: RootState) => state.entities.dataMetas.collaboration;

export const getCollaborationDataMetaByKey = (state: RootState, type: string) =>
  getCollaborationDataMetas(state)?.[type];
