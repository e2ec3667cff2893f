import { StepTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { Step } from "@/records/tasks";

import type { UnsentStep } from "./types";

export const receiveStepList = (stepList: Step[]) => ({ type: StepTypes.RECEIVE_STEP_LIST, stepList });

export const receiveStep = (step: Step) => receiveStepList([step]);

export const receiveOrderedStepIds = (channelId: Id, stepIds: number[]) => ({
  type: StepTypes.RECEIVE_ORDERED_STEP_IDS,
  channelId,
  stepIds,
});

export const receiveOrderedStepId = (channelId: Id, stepId: number) => ({
  type: StepTypes.RECEIVE_ORDERED_STEP_ID,
  channelId,
  stepId,
});

export const updateStep = (step: Partial<Step> & Pick<Step, "id">) => ({ type: StepTypes.UPDATE_STEP, step });

export const removeStep = (channelId: Id, stepId: number) => ({
  type: StepTypes.REMOVE_STEP,
  channelId,
  stepId,
});

export const addUnsentStep = (step: UnsentStep) => ({ type: StepTypes.ADD_UNSENT_STEP, step });

export const markUnsentStep = (id: Id, hasFailed: boolean) => ({
  type: StepTypes.MARK_UNSENT_STEP,
  id,
  hasFailed,
});

export const removeUnsentStep = (id: Id) => ({ type: StepTypes.REMOVE_UNSENT_STEP, id });

type Creators = typeof import("./actions");

export type StepsAction = ReturnType<Creators[keyof Creators]>;
