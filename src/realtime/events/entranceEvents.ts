import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { DataMeta } from "@/records/definitions";
import type { CollaborationEntrance, SavedFilter } from "@/records/tasks";
import {
  addedCollaborationDataMeta,
  updatedCollaborationDataMeta,
  updatedStaffDataMeta,
} from "@/store/data_metas/actions";
import { getCollaborationDataMetas } from "@/store/data_metas/selectors";
import { addedEntrances, deletedEntrances, updatedEntrances } from "@/store/entrances/actions";
import { addedFilters, deletedFilters, updatedFilters } from "@/store/filters/actions";
import type { RootState } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { inCurrentEnterprise } from "../eventFamily";

const handleEntranceDeletedEvent = ({
  data: { entrance_id, filter_id },
}: WebsocketMessage<{ entrance_id: string; filter_id?: Id }>): SyncEventResult => ({
  actions: [deletedEntrances([entrance_id]), ...(filter_id ? [deletedFilters([filter_id])] : [])],
});

/** Updates a type of task or project. The entrance to its list is added and removed together with the type. */
function handleDataMetaUpdateEvent(
  { data, event_date }: WebsocketMessage<{ enterprise_id: Id; data_meta: DataMeta }>,
  state: RootState,
): SyncEventResult {
  const { enterprise_id, data_meta: dataMeta } = data;
  const { type, module, delete_at } = dataMeta;
  if (module === "Staffs") return { actions: [updatedStaffDataMeta(dataMeta)] };

  const dataMetas = getCollaborationDataMetas(state);
  if (!dataMetas) return {};
  if (dataMetas[type]) {
    const removal = delete_at ? [deletedEntrances([type])] : [];
    return { actions: [updatedCollaborationDataMeta(dataMeta), ...removal] };
  }
  const entrance: CollaborationEntrance = {
    id: "",
    create_at: event_date,
    update_at: event_date,
    enterprise_id,
    user_id: getCurrentUserId(state),
    filter_id: "",
    name: "",
    enable: false,
    type: module,
    data_meta_type: type,
    order: null,
  };
  return {
    actions: [addedCollaborationDataMeta(dataMeta), ...(delete_at ? [] : [addedEntrances([entrance])])],
  };
}

/** Events that change the entries of the collaboration tab. */
export const entranceEvents: EventFamily = {
  [WebsocketEvents.ENTRANCE_ADDED]: inCurrentEnterprise<{
    entrance: CollaborationEntrance;
    filter?: SavedFilter;
  }>(({ data: { entrance, filter } }) => ({
    actions: [addedEntrances([entrance]), ...(filter ? [addedFilters([filter])] : [])],
  })),
  [WebsocketEvents.ENTRANCES_UPDATED]: inCurrentEnterprise<{ entrances: CollaborationEntrance[] }>(
    ({ data }) => ({
      actions: [updatedEntrances(data.entrances)],
    }),
  ),
  [WebsocketEvents.ENTRANCE_DELETED]: inCurrentEnterprise(handleEntranceDeletedEvent),
  [WebsocketEvents.FILTER_ADDED]: inCurrentEnterprise<{ filter: SavedFilter }>(({ data }) => ({
    actions: [addedFilters([data.filter])],
  })),
  [WebsocketEvents.FILTER_UPDATED]: inCurrentEnterprise<{ filter: SavedFilter }>(({ data }) => ({
    actions: [updatedFilters([data.filter])],
  })),
  [WebsocketEvents.FILTER_DELETED]: inCurrentEnterprise<{ filter_id: Id }>(({ data }) => ({
    actions: [deletedFilters([data.filter_id])],
  })),
  [WebsocketEvents.DATA_META_UPDATED]: inCurrentEnterprise(handleDataMetaUpdateEvent),
};
