import { createContext, useContext, useEffect, useEffectEvent, useRef } from "react";

import { preventReload } from "@/platform/preventReload";

import { alert } from "./alert";
import { askBeforeLeaving, addBackGuard, leave } from "./nav";

/** The id of the screen around, for what would else have to be handed its `componentId`. */
export const ScreenId = createContext("");

export interface LeaveQuestion {
  title: string;
  message?: string;
  /** Of the button that leaves, beside "取消"; without it they are "放弃" and "继续编辑". */
  confirmText?: string;
  /** Where leaving is more than going back. */
  onLeave?: () => void;
  /** Going back asks nothing: only who is led elsewhere is asked, as by a notification. */
  skipOnBack?: boolean;
}

/** For input that the way back gives up at once. */
export const DISCARD_INPUT_QUESTION: LeaveQuestion = { title: "放弃填写的内容吗?", skipOnBack: true };

/** Asks before the user goes back or elsewhere, whichever way: for input that would be lost. */
export function useLeaveQuestion(question: LeaveQuestion | false | undefined) {
  const screenId = useContext(ScreenId);
  const closeQuestion = useRef<ReturnType<typeof alert>>(undefined);
  const allowLeaving = useRef<() => void>(undefined);
  /** While the question is open: another notification that is tapped waits for the same answer. */
  const answer = useRef<Promise<boolean>>(undefined);
  const ask = useEffectEvent((go: () => void, stay?: () => void) => {
    if (!question) return;
    const { title, message, confirmText } = question;
    const giveUp = { text: confirmText ?? "放弃", style: "destructive" as const, onPress: go };
    const buttons = confirmText
      ? [{ text: "取消", style: "cancel" as const, onPress: stay }, giveUp]
      : [giveUp, { text: "继续编辑", onPress: stay }];
    closeQuestion.current = alert(title, message, buttons);
  });
  const goBack = useEffectEvent((release: () => void) => {
    if (question && question.onLeave) return question.onLeave();
    release();
    leave(screenId);
  });
  // A form that was being sent closes by itself.
  useEffect(
    () => () => {
      closeQuestion.current?.();
      allowLeaving.current?.();
    },
    [],
  );
  const isNeeded = !!question;
  const isBackAsked = isNeeded && !question.skipOnBack;
  useEffect(() => {
    if (!isBackAsked) return;
    const release = addBackGuard(screenId, () => {
      ask(() => goBack(release));
      return true;
    });
    return release;
  }, [isBackAsked, screenId]);
  useEffect(() => {
    if (!isNeeded) return;
    const stopAsking = askBeforeLeaving(
      screenId,
      () =>
        (answer.current ??= new Promise<boolean>((resolve) => {
          allowLeaving.current = () => resolve(true);
          ask(allowLeaving.current, () => resolve(false));
        }).finally(() => (answer.current = undefined))),
    );
    const allowReload = preventReload();
    return () => {
      stopAsking();
      allowReload();
    };
  }, [isNeeded, screenId]);
}
