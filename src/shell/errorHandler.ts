import { purgeOfflineStore } from "@/actions/session/general";
import { Client1 } from "@/client/client1";
import { General } from "@/constants/general";
import { getTranslations } from "@/i18n/translations";
import { alert } from "@/navigation/alert";
import { dismissAllModals, popToRoot } from "@/navigation/helpers";
import { FileLogger } from "@/platform/fileLog";
import { handleUncaughtErrors } from "@/platform/uncaughtErrors";
import { close } from "@/realtime/socket";
import { logError } from "@/store/errors/logError";
import type { AppStore } from "@/store/types";

/** Handles all errors that no other code has caught. */
export function initializeErrorHandling(store: AppStore): void {
  let alertShown = false;

  function report(error: unknown) {
    // Before the first sign-in, there is no service to report to.
    if (!Client1.getUrl()) return;
    void store.dispatch(logError(error instanceof Error ? error : new Error(String(error))));
  }

  function offerRestart() {
    if (alertShown) return;
    alertShown = true;
    const texts = getTranslations(General.DEFAULT_LOCALE);
    const restart = async () => {
      alertShown = false;
      await dismissAllModals();
      // The restart must not return to the screen where the error happened.
      void popToRoot();
      await store.dispatch(purgeOfflineStore(close));
    };
    alert(
      texts["mobile.error_handler.title"] ?? "",
      texts["mobile.error_handler.description"],
      [{ text: texts["mobile.error_handler.button"] ?? "", onPress: () => void restart() }],
      { cancelable: false },
    );
  }

  handleUncaughtErrors({
    onError(error, isFatal) {
      FileLogger.error(`Uncaught script error, isFatal: ${isFatal} error: `, error);
      void store.dispatch(close());
      report(error);
      if (isFatal && error instanceof Error) offerRestart();
    },
    // A rejection leaves nothing half done, so the socket stays open.
    onRejection(error) {
      FileLogger.error("Unhandled rejection, error: ", error);
      report(error);
    },
    onNativeCrash(description) {
      FileLogger.error("Handling native error ", description);
    },
  });
}
