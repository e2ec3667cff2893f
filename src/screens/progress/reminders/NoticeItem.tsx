import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { respondNotice } from "@/actions/work/notices";
import { Colors } from "@/constants/theme";
import { showOperateResult } from "@/navigation/helpers";
import { useDispatch } from "@/store/hooks";
import { isUnconfirmedNoticeSending } from "@/store/notices/noticeRecords";
import type { NoticeSendingPair } from "@/store/notices/selectors";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { NoticeCard } from "@/ui/kit/rows/NoticeCard";

/** Shows a reminder with its open sending, which can be checked off, or a finished sending. */
export function NoticeItem({ notice, sending, isFinished }: NoticeSendingPair & { isFinished: boolean }) {
  const dispatch = useDispatch();
  // Identified by id, because the next sending of a repeated reminder is shown in the same card.
  const [answeredId, setAnsweredId] = useState<number>();
  const open = !isFinished && sending && isUnconfirmedNoticeSending(sending.status) ? sending : undefined;
  const isAnswered = open?.id === answeredId;

  const confirm = async () => {
    if (!open || isAnswered) return;
    setAnsweredId(open.id);
    const { error } = await dispatch(respondNotice(open.id, "Confirmed"));
    if (error) setAnsweredId(undefined);
    void showOperateResult(!error, error ? "完成提醒失败" : "完成提醒成功");
  };
  const box = open && (
    <Pressable
      role="checkbox"
      aria-checked={isAnswered}
      aria-label={`完成${notice.name}`}
      hitSlop={10}
      style={styles.box}
      onPress={confirm}
    >
      <IconFont
        name={isAnswered ? "checkbox1" : "checkbox0"}
        size={22}
        color={isAnswered ? Colors.primary : Colors.icon}
      />
    </Pressable>
  );
  return (
    <View style={styles.card}>
      <NoticeCard
        look="list"
        notice={notice}
        sending={isFinished ? sending : open}
        isOver={isFinished}
        box={box}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    paddingVertical: 12,
    paddingLeft: 46,
    paddingRight: 12,
    borderRadius: 8,
    backgroundColor: Colors.panel,
  },
  box: { marginTop: 1, width: 22, height: 22, borderRadius: 4, backgroundColor: Colors.surface },
});
