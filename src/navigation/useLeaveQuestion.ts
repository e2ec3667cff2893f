import { createContext, useContext, useEffect, useEffectEvent, useRef } from "react";

import { preventReload } from "@/platform/preventReload";

import { alert } from "./alert";
import { askBeforeLeaving, addBackGuard, leave } from "./nav";

/** The id of the surrounding screen, for components that do not get its `componentId` as a prop. */
export const ScreenId = createContext("");

export interface LeaveQuestion {
  title: string;
  message?: string;
  /** The label of the button that leaves, next to "取消". When omitted, the buttons are "放弃" and "继续编辑". */
  confirmText?: string;
  /** Called when the user decides to leave, instead of going back. */
  onLeave?: () => void;
  /** Asks only when the user is taken elsewhere, such as by a notification, and not when going back. */
  skipOnBack?: boolean;
}

/** For input that is discarded without a question when the user goes back. */
export const DISCARD_INPUT_QUESTION: LeaveQuestion = { title: "放弃填写的内容吗?", skipOnBack: true };

/** Asks before the user leaves the screen in any way, for input that would be lost. */
export function useLeaveQuestion(question: LeaveQuestion | false | undefined) {
  const screenId = useContext(ScreenId);
  const closeQuestion = useRef<ReturnType<typeof alert>>(undefined);
  const allowLeaving = useRef<() => void>(undefined);
  /** The answer to the open question. Another notification that is tapped in the meantime waits for the same one. */
  const answer = useRef<Promise<boolean>>(undefined);
  const ask = useEffectEvent((onConfirm: () => void, onCancel?: () => void) => {
    if (!question) return;
    const { title, message, confirmText } = question;
    const leaveButton = { text: confirmText ?? "放弃", style: "destructive" as const, onPress: onConfirm };
    const buttons = confirmText
      ? [{ text: "取消", style: "cancel" as const, onPress: onCancel }, leaveButton]
      : [leaveButton, { text: "继续编辑", onPress: onCancel }];
    // Android closes an open question for the next dialog.
    closeQuestion.current = alert(title, message, buttons, { onDismiss: onCancel });
  });
  const goBack = useEffectEvent((removeGuard: () => void) => {
    if (question && question.onLeave) return question.onLeave();
    removeGuard();
    leave(screenId);
  });
  // A form that is being sent closes by itself, and the question with it.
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
    const removeGuard = addBackGuard(screenId, () => {
      ask(() => goBack(removeGuard));
      return true;
    });
    return removeGuard;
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
