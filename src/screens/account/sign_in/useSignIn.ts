import { useEffect, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { useDispatch, useSelector } from "react-redux";

import { alert } from "@/navigation/alert";
import { popTopScreen } from "@/navigation/helpers";
import type { Dispatch } from "@/store/types";
import { setFirstRegistered } from "@/store/views/actions";
import { getLoginForm } from "@/store/views/selectors";

import { getErrorMessage } from "./getErrorMessage";
import { loginSucceeded } from "./loginSucceeded";
import { enterErrors } from "./signInViews";
import type { Form, SignInView } from "./signInViews";

interface Inputs {
  view: SignInView;
  componentId: string;
  externalId?: string;
  /** A new user's phone has an account already. The session that was opened is that account's. */
  onSigned?: () => void;
}

/** What the main button of a view does. */
export function useSignIn({ view, componentId, externalId = "", onSigned }: Inputs) {
  const dispatch = useDispatch<Dispatch>();
  const form = useSelector(getLoginForm);
  const [processing, setProcessing] = useState(false);
  /** Its code is used up. When the rest fails, the next try goes on from there. */
  const redeemed = useRef<Form>(null);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);

  /** Resolves to what went wrong. */
  async function attempt(): Promise<string | void> {
    if (view.redeemCode && redeemed.current !== form) {
      const { data, error } = await dispatch(view.redeemCode(form, externalId));
      if (error) return getErrorMessage(error, view.redeemErrors);
      if (!isOpen.current) return;
      if ("signed" in data && data.signed) return onSigned?.();
      redeemed.current = form;
    }
    if (!view.enter) return popTopScreen(componentId);

    const { error } = await dispatch(view.enter(form));
    if (error) return getErrorMessage(error, enterErrors);
    if (!isOpen.current) return;
    if (view.isFirstVisit) dispatch(setFirstRegistered(true));
    await dispatch(loginSucceeded());
  }

  async function signIn() {
    Keyboard.dismiss();
    setProcessing(true);
    const problem = await attempt();
    setProcessing(false);
    if (problem && isOpen.current) alert(problem);
  }
  return { processing, signIn };
}
