import { checkoutJoinedEnterprise } from "@/actions/organisation/enterprises";
import { answerInvite } from "@/actions/session/account";
import { openMainTabs } from "@/actions/session/openMainTabs";
import { handleSuccessfulLogin } from "@/actions/session/signIn";
import { isPermanentError } from "@/common/result";
import { alert } from "@/navigation/alert";
import { resetToCompleteEnterprise } from "@/navigation/helpers";
import type { Invite } from "@/records/organisation";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { getDeviceToken } from "@/store/general/selectors";
import type { Thunk } from "@/store/types";
import { removeInvite } from "@/store/users/actions";
import { getFirstInvite } from "@/store/users/selectors";
import { showToast } from "@/ui/kit/dialogs/showToast";

/** Whether an answer to an invitation has failed since the app started. */
let hasAnswerFailed = false;

/**
 * Runs after every sign-in: stores the session, asks about open invitations, then opens the app. Resolves to false when
 * the user stays on the sign-in screen, because an answer could not be sent or because another view was opened there.
 */
export const loginSucceeded =
  (isWanted: () => boolean): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    await dispatch(handleSuccessfulLogin(getDeviceToken(getState())));

    for (let invite = getFirstInvite(getState()); invite && isWanted(); invite = getFirstInvite(getState())) {
      const answer = await ask(invite);
      const { error } = await dispatch(answerInvite(invite, answer));
      if (!isWanted()) return false;
      // The invitation has been answered on another device or withdrawn in the meantime, which takes precedence.
      const isReplied = error?.server_error_id === "is_replied";
      if (isReplied) showToast("邀请已被处理");
      if (error && !isReplied) {
        alert("处理邀请失败");
        // Answers that fail again, or would, must not block the sign-in. The invitation is shown at the next start.
        const mayRetry = !hasAnswerFailed && !isPermanentError(error);
        hasAnswerFailed = true;
        if (mayRetry) return false;
      } else if (answer === "accepted") await dispatch(checkoutJoinedEnterprise(invite.enterprise_id));
      dispatch(removeInvite(invite.invite_id));
    }

    if (!isWanted()) return false;
    // Checks only the id, because the record of a company that the user has just joined may still be missing.
    await (getCurrentEnterpriseId(getState()) ? dispatch(openMainTabs()) : resetToCompleteEnterprise());
    return true;
  };

/** Neither button has the style "cancel", because going back must not reject the invitation permanently. */
const ask = ({ enterprise_name }: Invite) =>
  new Promise<"accepted" | "rejected">((resolve) =>
    alert(enterprise_name, "邀请您加入团队,确定加入吗", [
      { text: "不加入", onPress: () => resolve("rejected") },
      { text: "加入", onPress: () => resolve("accepted") },
    ]),
  );
