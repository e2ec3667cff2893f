import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

import { checkoutJoinedEnterprise, getEnterprisesByUserId } from "@/actions/organisation/enterprises";
import { retryUntilDone } from "@/actions/retryUntilDone";
import { answerInvite } from "@/actions/session/account";
import { openMainTabs } from "@/actions/session/openMainTabs";
import { AppEventBus } from "@/common/appEventBus";
import { isOutcomeUnknown } from "@/common/result";
import { Colors, Type } from "@/constants/theme";
import { dismissOverlay } from "@/navigation/helpers";
import { getTree, addBackGuard } from "@/navigation/nav";
import type { ScreenProps } from "@/navigation/nav";
import { CachedImage } from "@/platform/image";
import { KeyboardLayout } from "@/platform/keyboardLayout";
import { Text } from "@/platform/text";
import type { Invite } from "@/records/organisation";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { Thunk } from "@/store/types";
import { removeInvite } from "@/store/users/actions";
import { getFirstInvite } from "@/store/users/selectors";
import { ChoiceDialog, dialogText } from "@/ui/kit/dialogs/ChoiceDialog";
import { showToast } from "@/ui/kit/dialogs/showToast";
import { useImageSource } from "@/ui/kit/icons/imageSource";

type Answer = "accepted" | "rejected";

/** Asks whether the user wants to join the companies that have sent an invitation, one after another. */
export default function DealInvite({ componentId }: ScreenProps) {
  const dispatch = useDispatch();
  const next = useSelector(getFirstInvite);
  const [sending, setSending] = useState<{ invite: Invite; answer: Answer }>();
  // The service may report the answer, which removes the invitation from the store, before `reply` is done.
  const invite = sending?.invite ?? next;
  const logo = useImageSource(invite?.enterprise_logo?.small);

  useEffect(() => {
    const close = () => void dismissOverlay(componentId);
    if (!invite) close();
    if (!sending) return AppEventBus.on("RECEIVED_NEW_INVITE", close);
  }, [componentId, invite, sending]);
  useEffect(() => addBackGuard(componentId, () => true), [componentId]);

  if (!invite) return null;
  const makeChoice = (text: string, answer: Answer) => ({
    text,
    processing: sending?.answer === answer,
    onPress: async () => {
      setSending({ invite, answer });
      await dispatch(reply(invite, answer));
      setSending(undefined);
    },
  });
  return (
    // The keyboard may be open, because the user may be typing in the screen below.
    <KeyboardLayout>
      <ChoiceDialog no={makeChoice("不加入", "rejected")} yes={makeChoice("加入", "accepted")}>
        <View style={styles.content}>
          {logo && <CachedImage source={logo} style={styles.logo} />}
          <Text style={styles.name}>{invite.enterprise_name}</Text>
          <Text style={dialogText}>邀请您加入团队，确定加入吗？</Text>
        </View>
      </ChoiceDialog>
    </KeyboardLayout>
  );
}

const reply =
  (invite: Invite, answer: Answer): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { invite_id, enterprise_id } = invite;
    const result = await dispatch(answerInvite(invite, answer));
    const { error } = result;
    // The service may have accepted the answer anyway, so the user's companies are loaded once the connection is back.
    if (isOutcomeUnknown(result) && answer === "accepted")
      void dispatch(retryUntilDone(getEnterprisesByUserId()));
    // The service reports the answer too, but the socket may be closed. An invitation that could not be answered is
    // also removed, so that it does not block the user. It is still open on the service, and is shown again at the next
    // start.
    dispatch(removeInvite(invite_id));
    if (error) return showToast(error.server_error_id === "is_replied" ? "邀请已被处理" : "处理失败");
    showToast(answer === "accepted" ? "已接受邀请" : "已拒绝邀请");

    if (answer === "rejected") return;
    // Enters the new company only if no other invitation is left and no input would be lost. Forms and editors lie over
    // the tabs, and not all of them ask before they close.
    const isBusy = !!getCurrentEnterpriseId(getState()) && getTree().layers.length > 1;
    const shouldStay = isBusy || !!getFirstInvite(getState());
    if (shouldStay) return void (await dispatch(getEnterprisesByUserId()));
    const { data: entered } = await dispatch(checkoutJoinedEnterprise(enterprise_id));
    if (entered) await dispatch(openMainTabs());
  };

const styles = StyleSheet.create({
  content: { alignItems: "center" },
  logo: { width: 56, height: 56, marginBottom: 12, borderRadius: 12, backgroundColor: Colors.panel },
  name: { ...Type.row, marginBottom: 8, lineHeight: 24, fontWeight: "600", textAlign: "center" },
});
