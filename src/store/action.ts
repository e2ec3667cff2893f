import type { General } from "@/constants/general";

import type { ChannelReportsAction } from "./channel_reports/actions";
import type { ChannelsAction } from "./channels/actions";
import type { CommandsAction } from "./commands/actions";
import type { DataMetasAction } from "./data_metas/actions";
import type { DepartmentsAction } from "./departments/actions";
import type { DeviceAction } from "./device/actions";
import type { DingtalkAction } from "./dingtalk/actions";
import type { EnterpriseAction } from "./enterprise/actions";
import type { EntrancesAction } from "./entrances/actions";
import type { ErrorsAction } from "./errors/actions";
import type { FeedbacksAction } from "./feedbacks/actions";
import type { FilesAction } from "./files/actions";
import type { FiltersAction } from "./filters/actions";
import type { GeneralAction } from "./general/actions";
import type { GuidesAction } from "./guides/actions";
import type { ListRestsAction } from "./list_rests/actions";
import type { NoticesAction } from "./notices/actions";
import type { ObjectivesAction } from "./objectives/actions";
import type { PerformancesAction } from "./performances/actions";
import type { PostsAction } from "./posts/actions";
import type { RequestsAction } from "./requests/actions";
import type { RolesAction } from "./roles/actions";
import type { RootState } from "./rootReducer";
import type { SearchAction } from "./search/actions";
import type { StaffsAction } from "./staffs/actions";
import type { StepsAction } from "./steps/actions";
import type { StoredDocument } from "./storedDocument";
import type { TasksAction } from "./tasks/actions";
import type { TypingAction } from "./typing/actions";
import type { UsersAction } from "./users/actions";
import type { ViewsAction } from "./views/actions";
import type { WebsocketAction } from "./websocket/actions";

/** Several actions in one dispatch. */
export interface BatchAction {
  type: "BATCHING_REDUCER.BATCH";
  meta: { batch: true };
  payload: Action[];
}

/** Actions that concern the whole store. */
type StoreAction =
  | { type: "@@INIT" }
  | { type: "persist/REHYDRATE"; payload?: StoredDocument }
  | { type: typeof General.OFFLINE_STORE_PURGE; data: RootState }
  /** `data` is the current state with events applied that the app missed, or that are newer than a response. */
  | { type: "CAUGHT_UP"; data: RootState };

/** Every plain action of the store. The actions of a slice are defined in the slice's folder. */
export type Action =
  | BatchAction
  | StoreAction
  | GeneralAction
  | UsersAction
  | ChannelsAction
  | PostsAction
  | FilesAction
  | TypingAction
  | EnterpriseAction
  | StaffsAction
  | NoticesAction
  | DepartmentsAction
  | FeedbacksAction
  | ChannelReportsAction
  | CommandsAction
  | StepsAction
  | ListRestsAction
  | GuidesAction
  | ObjectivesAction
  | TasksAction
  | RolesAction
  | DingtalkAction
  | PerformancesAction
  | EntrancesAction
  | FiltersAction
  | DataMetasAction
  | SearchAction
  | ErrorsAction
  | RequestsAction
  | WebsocketAction
  | DeviceAction
  | ViewsAction;
