import { compareVersions, validate } from "compare-versions";
import { useEffect } from "react";
import { Platform } from "react-native";

import { setDeviceToken } from "@/actions/session/general";
import { PushNotificationService } from "@/actions/session/pushNotifications";
import { showOverlay } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { appVersion } from "@/platform/deviceInfo";
import { getConfig } from "@/store/general/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { handlePasswordChanged, handleVerifyCodeChanged } from "@/store/views/actions";

import { SignInForm } from "./SignInForm";
import type { SignInViewName } from "./signInViews";
import { SignUpConfirm } from "./SignUpConfirm";
import { isSigningIn } from "./useSignIn";

type Props = ScreenProps<{
  viewName?: SignInViewName;
  /** The account of another service that is to be bound to a phone. */
  thirdAppCodeInfo?: { userId?: string };
}>;

/**
 * The screen for signing in, for signing up and for everything that needs a code sent to the phone. Each view opens as
 * a new instance of the screen.
 */
export default function Login({ componentId, viewName = "Login", thirdAppCodeInfo = {} }: Props) {
  const dispatch = useDispatch();
  const { AndroidLatestVersion, IosLatestVersion } = useSelector(getConfig);
  // Browsers load the newest version by themselves.
  const latestVersion = Platform.select({ android: AndroidLatestVersion, ios: IosLatestVersion });

  useEffect(() => {
    if (!isSigningIn(componentId)) {
      dispatch(handlePasswordChanged(""));
      dispatch(handleVerifyCodeChanged(""));
    }
    void PushNotificationService.getDeviceToken().then((token) => dispatch(setDeviceToken(token)));
  }, [componentId, dispatch]);

  // The other views can also open over the tabs of a signed-in user, who could not close the notice.
  const isFirstPage = viewName === "Login";
  useEffect(() => {
    if (isFirstPage && isOlder(appVersion, latestVersion)) void showOverlay("UpdateNotice");
  }, [isFirstPage, latestVersion]);

  return viewName === "SignUpConfirm" ? (
    <SignUpConfirm componentId={componentId} />
  ) : (
    <SignInForm componentId={componentId} viewName={viewName} externalId={thirdAppCodeInfo.userId ?? ""} />
  );
}

const isOlder = (version: string, latest = "") =>
  validate(version) && validate(latest) && compareVersions(version, latest) < 0;
