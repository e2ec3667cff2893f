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
const frequentActionTypes = new Set<string>([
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

  constructor(private readonly initialState: RootState) {
    this.state = initialState;
  }

  addActions(actions: Action[]) {
    for (const action of actions) {
      if (action.type === ChannelTypes.RESORT_POST_CHANNEL_IDS) {
        this.isUnsorted = true;
        continue;
      }
      const reduce = () => rootReducer(this.state, action);
      this.state = frequentActionTypes.has(action.type)
        ? withWritableMaps(this.writableMaps, reduce)
        : reduce();
    }
  }

  /** Sorts the channel lists once, after all changes. */
  sort() {
    if (this.isUnsorted) this.state = rootReducer(this.state, resortPostChannelIds());
    this.isUnsorted = false;
  }

  add({ actions = [], appEvents = [], laterAppEvents = [], ...idsByKind }: SyncEventResult) {
    this.addActions(actions);
    for (const kind of Object.keys(idsByKind) as (keyof WantedIds)[])
      this.addWantedIds(kind, idsByKind[kind]);
    this.appEvents.push(...appEvents);
    this.laterAppEvents.push(...laterAppEvents);
  }

  private addWantedIds(kind: keyof WantedIds, ids: Id[] = []) {
    const all = this.wantedSets.get(kind) ?? new Set();
    this.wantedSets.set(kind, all);
    for (const id of ids) all.add(id);
  }

  get wantedIds(): WantedIds {
    return Object.fromEntries([...this.wantedSets].map(([kind, ids]) => [kind, [...ids]]));
  }

  /**
   * Returns the present state with the collected changes, or null when other data has arrived in the meantime: it may be
   * older than the events, and hold records that were unknown to them.
   */
  mergeInto(currentState: RootState): RootState | null {
    return mergeParts(currentState, this.initialState, this.state);
  }
}

function mergeParts<S extends object>(current: S, before: S, after: S): S | null {
  const merged = { ...current };
  for (const key of Object.keys(after) as (keyof S)[]) {
    if (after[key] === before[key]) continue;
    if (current[key] !== before[key]) return null;
    merged[key] = after[key];
  }
  return merged;
}
