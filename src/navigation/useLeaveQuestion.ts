import { createContext, useContext, useEffect, useEffectEvent, useRef } from "react";

import { alert } from "./alert";
import { guardBack, leave } from "./nav";

/** The id of the screen around, for what would else have to be handed its `componentId`. */
export const ScreenId = createContext("");

export interface LeaveQuestion {
  title: string;
  message?: string;
  leaveText?: string;
  stayText?: string;
  /** Where leaving is more than going back. */
  onLeave?: () => void;
}

/** Asks before the user goes back, whichever way: for input that would be lost. */
export function useLeaveQuestion(question: LeaveQuestion | false | undefined) {
  const screenId = useContext(ScreenId);
  const takeBack = useRef<ReturnType<typeof alert>>(undefined);
  const ask = useEffectEvent((release: () => void) => {
    if (!question) return;
    const { title, message, leaveText = "放弃", stayText = "继续编辑", onLeave } = question;
    const go = () => {
      if (onLeave) return onLeave();
      release();
      leave(screenId);
    };
    const buttons = [{ text: leaveText, style: "destructive" as const, onPress: go }, { text: stayText }];
    takeBack.current = alert(title, message, buttons);
  });
  // A form that was being sent closes by itself.
  useEffect(() => () => takeBack.current?.(), []);
  const isNeeded = !!question;
  useEffect(() => {
    if (!isNeeded) return;
    const release = guardBack(screenId, () => {
      ask(release);
      return true;
    });
    return release;
  }, [isNeeded, screenId]);
}
