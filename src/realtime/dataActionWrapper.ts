import type { AppEvent } from "@/common/appEventBus";
import type { Id } from "@/records/common";
import type { Action } from "@/store/action";
import { rootReducer } from "@/store/rootReducer";
import type { RootState } from "@/store/types";

import type { SyncEventResult } from "./eventFamily";

/** Gathers what many events change on a copy of the state: each event finds what those before it have left. */
export class DataActionWrapper {
  readonly allLoadChannelIds = new Set<Id>();
  readonly allLoadSummaryIds = new Set<Id>();
  readonly allLoadMemberIds = new Set<Id>();
  readonly totalsOfEnterpriseIds = new Set<Id>();
  readonly appEvents: AppEvent[] = [];
  state: RootState;

  constructor(private readonly start: RootState) {
    this.state = start;
  }

  addActions(actions: Action[]) {
    this.state = actions.reduce(rootReducer, this.state);
  }

  add(result: SyncEventResult) {
    if (result.actions) this.addActions(result.actions);
    for (const id of result.missingChannelIds ?? []) this.allLoadChannelIds.add(id);
    for (const id of result.loadChannelIds ?? []) this.allLoadChannelIds.add(id);
    for (const id of result.postSummaryChannelIds ?? []) this.allLoadSummaryIds.add(id);
    for (const id of result.needLoadMemberIds ?? []) this.allLoadMemberIds.add(id);
    for (const id of result.totalsOfEnterpriseIds ?? []) this.totalsOfEnterpriseIds.add(id);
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
