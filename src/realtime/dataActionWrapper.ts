import type { AppEvent } from "@/common/appEventBus";
import { ChannelTypes, PostTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { Action } from "@/store/action";
import { resortPostChannelIds } from "@/store/channels/actions";
import { withWritableMaps } from "@/store/reducerHelpers";
import { rootReducer } from "@/store/rootReducer";
import type { RootState } from "@/store/types";

import type { SyncEventResult } from "./eventFamily";
import type { WantedIds } from "./loadWantedRecords";

/**
 * These actions change single records of large maps, so the maps are copied once and then modified in place. That is
 * safe because no event reads them through a memoized selector.
 */
const frequent = new Set<string>([
  ChannelTypes.RECEIVED_CHANNELS_SUMMARY,
  ChannelTypes.UPDATE_CHANNELS,
  PostTypes.POST_READ,
  PostTypes.RECEIVED_POST_RECALL,
]);

/** Collects the changes of many events on a copy of the state. Each event sees the changes of those before it. */
export class DataActionWrapper {
  /** The ids of what the events need loaded, by kind. */
  private readonly wantedSets = new Map<keyof WantedIds, Set<Id>>();
  readonly appEvents: AppEvent[] = [];
  readonly laterAppEvents: AppEvent[] = [];
  state: RootState;
  private readonly writableMaps = new WeakSet<object>();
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
      this.state = frequent.has(action.type) ? withWritableMaps(this.writableMaps, reduce) : reduce();
    }
  }

  /** Sorts the channel lists once, after all changes. */
  sort() {
    if (this.isUnsorted) this.state = rootReducer(this.state, resortPostChannelIds());
    this.isUnsorted = false;
  }

  add({
    actions = [],
    counts = [],
    appEvents = [],
    laterAppEvents = [],
    missingChannelIds,
    ...wanted
  }: SyncEventResult) {
    this.addActions([...actions, ...counts]);
    this.want("loadChannelIds", missingChannelIds);
    for (const kind of Object.keys(wanted) as (keyof WantedIds)[]) this.want(kind, wanted[kind]);
    this.appEvents.push(...appEvents);
    this.laterAppEvents.push(...laterAppEvents);
  }

  private want(kind: keyof WantedIds, ids: Id[] = []) {
    const all = this.wantedSets.get(kind) ?? new Set();
    this.wantedSets.set(kind, all);
    for (const id of ids) all.add(id);
  }

  get wanted(): WantedIds {
    return Object.fromEntries([...this.wantedSets].map(([kind, ids]) => [kind, [...ids]]));
  }

  /**
   * Returns the present state with the collected changes, or null when something else has changed the same parts of the
   * state in the meantime.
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
