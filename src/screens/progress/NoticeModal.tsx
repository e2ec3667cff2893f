import { useEffect, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import { delayNotice, respondNotice } from "@/actions/work/notices";
import { loadTaskPathsIfNeed } from "@/actions/work/tasks";
import { Colors, ElementColors } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { showModalOverCurrentContext } from "@/navigation/helpers";
import { addBackGuard, waitUntilClosed } from "@/navigation/nav";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import { useDispatch, useSelector, useStore } from "@/store/hooks";
import { removeUnconfirmedSendingIds } from "@/store/notices/actions";
import { getFirstSending, getNotice, getUnconfirmedSendingIds } from "@/store/notices/selectors";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import type { OptionsModalProps } from "@/ui/kit/dialogs/OptionsModal";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { NoticeCard } from "@/ui/kit/rows/NoticeCard";

/** How long a new reminder ignores presses, because the user may have meant to press what was there before. */
const IGNORE_PRESS_MS = 500;

const delays = [
  { text: "5分钟后提醒", minutes: 5 },
  { text: "15分钟后提醒", minutes: 15 },
  { text: "30分钟后提醒", minutes: 30 },
  { text: "一个小时后提醒", minutes: 60 },
  { text: "明天提醒我", minutes: 1440 },
];

interface Props {
  /** Called with the id by which the pop-up can be closed. The pop-up never closes by itself. */
  componentIdCallback?: (componentId: string) => void;
}

/** Shows the reminders that wait for an answer, one after another. */
export default function NoticeModal({ componentId, componentIdCallback }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const store = useStore();
  const first = useSelector(getFirstSending);
  // The last reminder remains visible until the pop-up has faded out.
  const [sending, setSending] = useState(first);
  if (first && first !== sending) setSending(first);
  const notice = useSelector((state) => sending && getNotice(state, sending.notice_id));
  const channelId = notice?.channel_id;
  const [answered, setAnswered] = useState<typeof sending>(null);
  const sendingId = sending?.id;
  const [seenId, setSeenId] = useState<number>();
  const [isPostponing, setPostponing] = useState(false);

  useEffect(() => componentIdCallback?.(componentId), [componentIdCallback, componentId]);
  useEffect(() => addBackGuard(componentId, () => true), [componentId]);
  useEffect(() => {
    const timer = setTimeout(() => setSeenId(sendingId), IGNORE_PRESS_MS);
    return () => clearTimeout(timer);
  }, [sendingId]);
  useEffect(() => {
    if (channelId) void dispatch(loadTaskPathsIfNeed([channelId]));
  }, [dispatch, channelId]);
  if (!sending || !notice) return null;

  /** Sends an answer. The next reminder is shown afterwards, even if the service refuses the answer permanently. */
  const answer = async (action: ReturnType<typeof respondNotice>, failure: string) => {
    // The reminder may have been answered on another device while the sheet was open.
    if (!getUnconfirmedSendingIds(store.getState()).includes(sending.id)) return;
    setAnswered(sending);
    const { error } = await dispatch(action);
    if (!error) return;
    setAnswered(null);
    alert(failure);
  };
  /** Closes the reminder even if the answer fails: the pop-up covers the whole app, and nothing else closes it. */
  const ignore = async () => {
    await answer(respondNotice(sending.id, "ignored"), "忽略提醒失败");
    dispatch(removeUnconfirmedSendingIds([sending.id]));
  };
  const postpone = async () => {
    const sheet = showModalOverCurrentContext(
      "OptionsModal",
      {
        items: delays.map(({ text, minutes }) => ({
          text,
          action: () => void answer(delayNotice(sending.id, minutes), "推迟提醒失败"),
        })),
        cancelText: "忽略",
        onCancelBtnPress: () => void ignore(),
      } satisfies OptionsModalProps,
      { staysOnTop: true },
    );
    setPostponing(true);
    await waitUntilClosed(sheet);
    setPostponing(false);
  };

  const isAnswered = answered === sending;
  return (
    // The sheet has its own backdrop.
    <ScreenContainer backgroundColor={isPostponing ? "transparent" : Colors.backdrop} style={styles.backdrop}>
      <View role="dialog" aria-modal aria-label="提醒" style={styles.card}>
        <Text accessibilityRole="header" style={styles.title}>
          提醒
        </Text>
        <ScrollView bounces={false} style={styles.content}>
          <NoticeCard look="popUp" notice={notice} sending={sending} />
        </ScrollView>
        <View style={[styles.buttons, (isAnswered || seenId !== sendingId) && styles.blocked]}>
          <OutlineButton text="稍后提醒" onPress={postpone} style={styles.button}>
            <IconFont name="choice" size={12} color={Colors.primary} style={styles.down} />
          </OutlineButton>
          <PrimaryButton
            text="完成"
            onPress={() => void answer(respondNotice(sending.id, "confirmed"), "确认提醒失败")}
            processing={isAnswered}
            style={styles.button}
          />
        </View>
      </View>
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({
  backdrop: { alignItems: "center", justifyContent: "center" },
  card: {
    width: "86%",
    maxWidth: 400,
    maxHeight: "94%",
    padding: 20,
    borderRadius: 12,
    backgroundColor: Colors.surface,
  },
  title: { marginBottom: 12, fontSize: 18, fontWeight: "bold", color: ElementColors.reminder },
  content: { flexGrow: 0 },
  buttons: { marginTop: 20, flexDirection: "row", justifyContent: "flex-end", gap: 12 },
  blocked: { pointerEvents: "none" },
  button: { height: 38, minWidth: 88 },
  down: { transform: "rotate(90deg)" },
});
