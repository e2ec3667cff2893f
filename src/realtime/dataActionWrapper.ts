import type { AppEvent } from "@/common/appEventBus";
import { ChannelTypes, PostTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { Action } from "@/store/action";
import { resortPostChannelIds } from "@/store/channels/actions";
import { writingTo } from "@/store/reducerHelpers";
import { rootReducer } from "@/store/rootReducer";
import type { RootState } from "@/store/types";

import type { SyncEventResult } from "./eventFamily";

/** They change large maps, one record at a time, and no event reads those maps by a selector that remembers. */
const frequent = new Set<string>([
  ChannelTypes.RECEIVED_CHANNELS_SUMMARY,
  ChannelTypes.UPDATE_CHANNELS,
  PostTypes.POST_READ,
  PostTypes.RECEIVED_POST_RECALL,
]);

/** Gathers what many events change on a copy of the state: each event finds what those before it have left. */
export class DataActionWrapper {
  readonly allLoadChannelIds = new Set<Id>();
  readonly allLoadSummaryIds = new Set<Id>();
  readonly allLoadMemberIds = new Set<Id>();
  readonly totalsOfEnterpriseIds = new Set<Id>();
  readonly recountedPosts = new Map<Id, Set<number>>();
  readonly objectiveTreeIds = new Set<Id>();
  readonly objectiveIds = new Set<Id>();
  readonly appEvents: AppEvent[] = [];
  state: RootState;
  private readonly ownMaps = new WeakSet<object>();
  private isUnsorted = false;

  constructor(private readonly start: RootState) {
    this.state = start;
  }

  addActions(actions: Action[]) {
    for (const action of actions) {
      if (action.type === ChannelTypes.RESORT_POST_CHANNEL_IDS) {
        this.isUnsorted = true;
        continue;
      }
      const reduce = () => rootReducer(this.state, action);
      this.state = frequent.has(action.type) ? writingTo(this.ownMaps, reduce) : reduce();
    }
  }

  /** The lists of channels are sorted once, when all is in them. */
  sort() {
    if (this.isUnsorted) this.state = rootReducer(this.state, resortPostChannelIds());
    this.isUnsorted = false;
  }

  add(result: SyncEventResult) {
    this.addActions([...(result.actions ?? []), ...(result.counts ?? [])]);
    for (const id of result.missingChannelIds ?? []) this.allLoadChannelIds.add(id);
    for (const id of result.loadChannelIds ?? []) this.allLoadChannelIds.add(id);
    for (const id of result.postSummaryChannelIds ?? []) this.allLoadSummaryIds.add(id);
    for (const id of result.needLoadMemberIds ?? []) this.allLoadMemberIds.add(id);
    for (const id of result.totalsOfEnterpriseIds ?? []) this.totalsOfEnterpriseIds.add(id);
    for (const { channel_id, post_id } of result.recountedPosts ?? []) {
      const ids = this.recountedPosts.get(channel_id) ?? new Set();
      this.recountedPosts.set(channel_id, ids.add(post_id));
    }
    for (const id of result.objectiveTreeIds ?? []) this.objectiveTreeIds.add(id);
    for (const id of result.objectiveIds ?? []) this.objectiveIds.add(id);
    this.appEvents.push(...(result.appEvents ?? []));
  }

  /**
   * The gathered changes in the present state; null when something else has meanwhile changed a part of the state that
   * they change too.
   */
  mergeInto(present: RootState): RootState | null {
    const entities = mergeParts(present.entities, this.start.entities, this.state.entities);
    const others = mergeParts({ ...present, entities: this.start.entities }, this.start, this.state);
    return entities && others && { ...others, entities };
  }
}

function mergeParts<S extends object>(present: S, start: S, end: S): S | null {
  const merged = { ...present };
  for (const key of Object.keys(end) as (keyof S)[]) {
    if (end[key] === start[key]) continue;
    if (present[key] !== start[key]) return null;
    merged[key] = end[key];
  }
  return merged;
}
