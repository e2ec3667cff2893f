import { DataMetaTypes } from "@/constants/actionTypes";
import type { DataMeta } from "@/records/definitions";

export const receivedStaffDataMeta = (data: DataMeta | null | undefined) => ({
  type: DataMetaTypes.RECEIVED_STAFF_DATA_META,
  data,
});

export const updatedStaffDataMeta = (data: Partial<DataMeta>) => ({
  type: DataMetaTypes.UPDATED_STAFF_DATA_META,
  data,
});

export const receivedCollaborationDataMetas = (data: DataMeta[] | null | undefined) => ({
  type: DataMetaTypes.RECEIVED_COLLABORATION_DATA_METAS,
  data,
});

export const updatedCollaborationDataMeta = (data: Partial<DataMeta> & Pick<DataMeta, "type">) => ({
  type: DataMetaTypes.UPDATED_COLLABORATION_DATA_META,
  data,
});

export const addedCollaborationDataMeta = (data: DataMeta) => ({
  type: DataMetaTypes.ADDED_COLLABORATION_DATA_META,
  data,
});

type Creators = typeof import("./actions");

export type DataMetasAction = ReturnType<Creators[keyof Creators]>;
