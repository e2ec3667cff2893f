import { ChannelTypes, EnterpriseTypes, StepTypes, UserTypes } from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { Step } from "@/records/tasks";

import type { Action } from "../action";
import { arrToIdProfileRecord, getNextProfilesByCheckFunc, removeArrayFromArray } from "../dataHelpers";
import {
  changeEntries,
  combineArray,
  combineMaps,
  reduceNextState,
  removeMapByKeys,
  updateProfileMapByMap,
} from "../reducerHelpers";
import type { UnsentStep } from "./types";

/** The checklists of the tasks. */
export interface StepsState {
  stepMap: ById<Step>;
  /** Task id → ids of its steps, the oldest first; no entry until they are loaded. */
  orderedStepIdsMap: ById<number[]>;
  /** The unsent steps of all tasks, in the order in which they were written. */
  unsent: UnsentStep[];
}

const initialState: StepsState = { stepMap: {}, orderedStepIdsMap: {}, unsent: [] };

export function reducer(state = initialState, action: Action): StepsState {
  const next = (changes: Partial<StepsState>) => reduceNextState({ ...state, ...changes }, state);
  const { stepMap, orderedStepIdsMap: orderedIds, unsent } = state;

  switch (action.type) {
    case StepTypes.RECEIVE_STEP_LIST:
      return next({
        stepMap: combineMaps(
          stepMap,
          arrToIdProfileRecord(action.stepList, (step) => step.id),
        ),
        unsent: removeSent(
          unsent,
          action.stepList.filter(({ id }) => !stepMap[id]),
        ),
      });
    case StepTypes.UPDATE_STEP:
      return next({ stepMap: updateProfileMapByMap(stepMap, { [action.step.id]: action.step }) });
    case StepTypes.RECEIVE_ORDERED_STEP_IDS: {
      const { channelId, stepIds } = action;
      if (!channelId || !stepIds) return state;
      return next({
        orderedStepIdsMap: changeEntries(orderedIds, [channelId], (ids = []) => addOldestFirst(ids, stepIds)),
      });
    }
    case StepTypes.RECEIVE_ORDERED_STEP_ID:
      return next({
        orderedStepIdsMap: changeEntries(
          orderedIds,
          [action.channelId],
          (ids) => ids && addOldestFirst(ids, [action.stepId]),
        ),
      });
    case StepTypes.REMOVE_STEP:
      return next({
        orderedStepIdsMap: changeEntries(orderedIds, [action.channelId], (ids) =>
          removeArrayFromArray(ids, [action.stepId]),
        ),
      });
    case StepTypes.ADD_UNSENT_STEP:
      return next({ unsent: [...unsent, action.step] });
    case StepTypes.MARK_UNSENT_STEP: {
      const { id, hasFailed } = action;
      return next({ unsent: unsent.map((step) => (step.id === id ? { ...step, hasFailed } : step)) });
    }
    case StepTypes.REMOVE_UNSENT_STEP:
      return next({ unsent: unsent.filter(({ id }) => id !== action.id) });

    case ChannelTypes.DELETE_CHANNELS:
      return next(removeChannels(state, action.channelIds));
    case ChannelTypes.LEAVE_CHANNEL:
      return next(removeChannels(state, [action.data.id]));

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
      return { ...initialState, unsent };
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

function addOldestFirst(ids: number[], added: number[]) {
  const joined = combineArray(ids, added);
  return joined === ids ? ids : joined.sort((one, other) => one - other);
}

/**
 * Removes the unsent steps that the service has confirmed. The response and the event for a new step arrive in any
 * order, and the first one replaces the unsent step.
 */
function removeSent(unsent: UnsentStep[], arrived: Step[]) {
  const remaining = [...unsent];
  for (const { channel_id, content } of arrived) {
    const index = remaining.findIndex((step) => step.channelId === channel_id && step.content === content);
    if (index >= 0) remaining.splice(index, 1);
  }
  return remaining.length < unsent.length ? remaining : unsent;
}

function removeChannels({ stepMap, orderedStepIdsMap, unsent }: StepsState, channelIds: Id[]): StepsState {
  const removed = new Set(channelIds);
  const { nextProfiles } = getNextProfilesByCheckFunc(stepMap, (step) => removed.has(step.channel_id), false);
  return {
    stepMap: nextProfiles ?? stepMap,
    orderedStepIdsMap: removeMapByKeys(orderedStepIdsMap, channelIds),
    unsent: unsent.filter(({ channelId }) => !removed.has(channelId)),
  };
}
