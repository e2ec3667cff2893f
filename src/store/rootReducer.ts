import { combineReducers } from "redux";

import { General } from "@/constants/general";

import type { Action } from "./action";
import { reducer as alerts } from "./alerts/reducer";
import { reducer as app } from "./app/reducer";
import { reducer as channelReports } from "./channel_reports/reducer";
import { reducer as channels } from "./channels/reducer";
import { reducer as commands } from "./commands/reducer";
import { reducer as dataMetas } from "./data_metas/reducer";
import { reducer as departments } from "./departments/reducer";
import { reducer as device } from "./device/reducer";
import { reducer as dingtalk } from "./dingtalk/reducer";
import { reducer as emojis } from "./emojis/reducer";
import { reducer as enterprise } from "./enterprise/reducer";
import { reducer as entrances } from "./entrances/reducer";
import { reducer as errors } from "./errors/reducer";
import { reducer as feedbacks } from "./feedbacks/reducer";
import { reducer as files } from "./files/reducer";
import { reducer as filters } from "./filters/reducer";
import { reducer as general } from "./general/reducer";
import { reducer as guides } from "./guides/reducer";
import { reducer as listRests } from "./list_rests/reducer";
import { reducer as notices } from "./notices/reducer";
import { reducer as objectives } from "./objectives/reducer";
import { reducer as performances } from "./performances/reducer";
import { reducer as posts } from "./posts/reducer";
import { reducer as requests } from "./requests/reducer";
import { reducer as roles } from "./roles/reducer";
import { reducer as search } from "./search/reducer";
import { reducer as staffs } from "./staffs/reducer";
import { reducer as steps } from "./steps/reducer";
import { restoreDocument } from "./storedDocument";
import { reducer as tasks } from "./tasks/reducer";
import { reducer as typing } from "./typing/reducer";
import { reducer as users } from "./users/reducer";
import { reducer as views } from "./views/reducer";
import { reducer as websocket } from "./websocket/reducer";

/** The slices with data from the service. */
const entityReducers = {
  general,
  users,
  channels,
  posts,
  files,
  typing,
  emojis,
  alerts,
  enterprise,
  staffs,
  notices,
  departments,
  feedbacks,
  channelReports,
  commands,
  steps,
  listRests,
  guides,
  objectives,
  tasks,
  roles,
  dingtalk,
  performances,
  entrances,
  filters,
  dataMetas,
  search,
};

type StateOf<Reducers extends Record<string, (...args: never[]) => unknown>> = {
  [Slice in keyof Reducers]: ReturnType<Reducers[Slice]>;
};

export interface RootState {
  entities: StateOf<typeof entityReducers>;
  errors: ReturnType<typeof errors>;
  requests: ReturnType<typeof requests>;
  websocket: ReturnType<typeof websocket>;
  app: ReturnType<typeof app>;
  device: ReturnType<typeof device>;
  views: ReturnType<typeof views>;
}

const reduceSlices = combineReducers({
  entities: combineReducers(entityReducers),
  errors,
  requests,
  websocket,
  app,
  device,
  views,
});

export function rootReducer(state: RootState | undefined, action: Action): RootState {
  switch (action.type) {
    case "BATCHING_REDUCER.BATCH":
      return action.payload.reduce(rootReducer, state ?? createInitialState());
    case General.OFFLINE_STORE_PURGE:
    case "CAUGHT_UP":
      return action.data;
    case "persist/REHYDRATE":
      return restoreDocument(state ?? createInitialState(), action.payload);
    default:
      return reduceSlices(state, action);
  }
}

/** Returns the state of a new store. */
export const createInitialState = () => reduceSlices(undefined, { type: "@@store/INIT" });
