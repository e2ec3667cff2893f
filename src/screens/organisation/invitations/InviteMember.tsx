import { useState } from "react";
import { StyleSheet } from "react-native";

import { generateId } from "@/actions/messaging/files/uploadData";
import { areInvited, batchInvite } from "@/actions/organisation/invites";
import { alert } from "@/navigation/alert";
import { leave, type ScreenProps } from "@/navigation/nav";
import { DISCARD_INPUT_QUESTION } from "@/navigation/useLeaveQuestion";
import { FormScrollView } from "@/platform/formScrollView";
import type { InviteLink } from "@/records/organisation";
import { useDispatch } from "@/store/hooks";
import { TabBar, type Tab } from "@/ui/kit/bars/TabBar";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Page } from "@/ui/kit/pages/Page";

import { InviteByLink } from "./InviteByLink";
import { InviteBySms } from "./InviteBySms";
import { checkRows, clearResolvedDuplicates, hasError, type InviteRow } from "./inviteRows";
import { inviteErrorTexts } from "../staff/fieldErrorTexts";

const tabs: Tab<"link" | "sms">[] = [
  { key: "link", text: "链接邀请", icon: "link" },
  { key: "sms", text: "短信邀请", icon: "note" },
];

const newRow = (): InviteRow => ({ id: generateId(), username: "", phone: "", errors: {} });

/** Invites colleagues to the company. */
export default function InviteMember({ componentId }: ScreenProps) {
  const dispatch = useDispatch();
  const [tab, setTab] = useState(tabs[0]!.key);
  const [link, setLink] = useState<InviteLink>();
  const [rows, setRows] = useState(() => [newRow()]);
  const [isSending, setSending] = useState(false);

  const send = useGuardedPress(async () => {
    const checked = checkRows(rows);
    setRows(checked);
    const invitees = checked
      .filter(({ phone }) => phone)
      .map(({ id, username, phone }) => ({ id, username, phone }));
    if (checked.some(hasError) || !invitees.length) return;
    setSending(true);
    const { error } = await dispatch(batchInvite(invitees));
    const phones = invitees.map(({ phone }) => phone);
    const isSent = !error || (await dispatch(areInvited(phones, error)));
    setSending(false);
    if (!isSent) return alert("邀请失败", inviteErrorTexts[error.server_error_id ?? ""]);
    alert("邀请已发送成功，请等待对方加入");
    leave(componentId);
  });

  return (
    <Page
      title="邀请同事"
      leaveQuestion={rows.some(({ username, phone }) => username || phone) && DISCARD_INPUT_QUESTION}
      right={
        tab === "sms" && <ClickableText text="发送邀请" clickable processing={isSending} pressFunc={send} />
      }
    >
      <TabBar tabList={tabs} currentTabKey={tab} onSelect={setTab} />
      <FormScrollView bounces={false} contentContainerStyle={styles.content}>
        {tab === "link" ? (
          <InviteByLink link={link} setLink={setLink} />
        ) : (
          <InviteBySms
            rows={rows}
            change={(edit) => setRows((all) => clearResolvedDuplicates(edit(all)))}
            add={() => setRows((all) => [...all, newRow()])}
          />
        )}
      </FormScrollView>
    </Page>
  );
}

// Fills the height, so that the loading state of the link is centered.
const styles = StyleSheet.create({ content: { flexGrow: 1 } });
