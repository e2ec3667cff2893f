import { createSelector } from "reselect";

import type { EntranceType } from "@/records/tasks";

import { stableListOptions } from "../stableListOptions";
import type { RootState } from "../types";
import { sortQuickCollaborationEntrances } from "./entranceRecords";

// Null until they are loaded.

export const getAllCollaborationEntrances = (state: RootState) =>
  state.entities.entrances.collaborationEntrances;

export const getAllCollaborationEntranceByKey = (state: RootState, key: string) =>
  getAllCollaborationEntrances(state)?.[key];

/** The entrances to one type, in their order; those without a type are the quick ones. */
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
