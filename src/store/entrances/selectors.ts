import { createSelector } from "reselect";

import type { EntranceType } from "@/records/tasks";

import { stableListOptions } from "../stableListOptions";
import type { RootState } from "../types";
import { sortQuickCollaborationEntrances } from "./entranceRecords";

// The entrances are null until they are loaded.

export const getAllCollaborationEntrances = (state: RootState) =>
  state.entities.entrances.collaborationEntrances;

export const getAllCollaborationEntranceByKey = (state: RootState, key: string) =>
  getAllCollaborationEntrances(state)?.[key];

/** The entrances of a type, sorted. If the type is omitted, the quick entrances. */
export const makeGetTaskTypeCollaborationEntrances = () =>
  createSelector(
    getAllCollaborationEntrances,
    (_: RootState, type?: EntranceType) => type,
    (entrances, type) =>
      entrances &&
      sortQuickCollaborationEntrances(
        Object.values(entrances).flatMap((entrance) =>
          entrance && (entrance.type || undefined) === type ? entrance : [],
        ),
      ),
    stableListOptions,
  );

const getEntrancesOfType = makeGetTaskTypeCollaborationEntrances();
export const getQuickCollaborationEntrances = (state: RootState) => getEntrancesOfType(state);
