import { useSyncExternalStore } from "react";
import { Keyboard } from "react-native";

import { AppEventBus } from "@/common/appEventBus";
import { alert } from "@/navigation/alert";
import { popTopScreen } from "@/navigation/helpers";
import { isOpen } from "@/navigation/nav";
import { useDispatch, useSelector } from "@/store/hooks";
import { setFirstRegistered } from "@/store/views/actions";
import { getLoginForm } from "@/store/views/selectors";

import { getErrorMessage } from "./getErrorMessage";
import { loginSucceeded } from "./loginSucceeded";
import { enterErrors } from "./signInViews";
import type { Form, SignInView } from "./signInViews";

// Not in the component: the language of the loaded user builds every screen anew while the sign-in runs.
let runningView: string | undefined;
/** Its code is used up. When the rest fails, the next try goes on from there. */
let redeemedForm: Form | undefined;

const CHANGED = "SIGN_IN_CHANGED";
const watch = (listener: () => void) => AppEventBus.on(CHANGED, listener);

export const isSigningIn = (componentId: string) => runningView === componentId;

function setRunning(componentId: string | undefined) {
  runningView = componentId;
  AppEventBus.emit(CHANGED);
}

interface Inputs {
  view: SignInView;
  componentId: string;
  externalId?: string;
  /** A new user's phone has an account already. The session that was opened is that account's. */
  onSigned?: () => void;
}

/** What the main button of a view does. */
export function useSignIn({ view, componentId, externalId = "", onSigned }: Inputs) {
  const dispatch = useDispatch();
  const form = useSelector(getLoginForm);
  const processing = useSyncExternalStore(watch, () => isSigningIn(componentId));

  /** Resolves to what went wrong. */
  async function attempt(): Promise<string | void> {
    if (view.redeemCode && redeemedForm !== form) {
      const { data, error } = await dispatch(view.redeemCode(form, externalId));
      if (error) return getErrorMessage(error, view.redeemErrors);
      if (!isOpen(componentId)) return;
      if ("signed" in data && data.signed) return onSigned?.();
      redeemedForm = form;
    }
    if (!view.enter) return popTopScreen(componentId);

    const { error } = await dispatch(view.enter(form));
    if (error) return getErrorMessage(error, enterErrors);
    if (!isOpen(componentId)) return;
    if (view.isFirstVisit) dispatch(setFirstRegistered(true));
    redeemedForm = undefined;
    await dispatch(loginSucceeded());
  }

  async function signIn() {
    Keyboard.dismiss();
    setRunning(componentId);
    const problem = await attempt();
    if (isSigningIn(componentId)) setRunning(undefined);
    if (problem && isOpen(componentId)) alert(problem);
  }
  return { processing, signIn };
}
