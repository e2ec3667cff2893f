import { useState } from "react";
import { Pressable, StyleSheet } from "react-native";

import { timeTruncateToMinute } from "@/common/dates";
import { MINUTE } from "@/constants/general";
import { Colors, Type } from "@/constants/theme";
import { leave, type ScreenProps } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";
import type { Ms } from "@/records/common";
import { NoticeMember, NoticeTime } from "@/store/notices/noticeRecords";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Page } from "@/ui/kit/pages/Page";

interface Props {
  title: string;
  /** Which reminder is set: "begin_notice" or "end_notice". It is passed to the callbacks unchanged. */
  field: string;
  beginMil: Ms;
  endMil: Ms;
  /** The indexes of the chosen rows in `NoticeTime` and `NoticeMember`. */
  timeSelect: number;
  memberSelect: number;
  onChangeTime: (field: string, row: number) => void;
  onChangeMember: (field: string, row: number) => void;
}

/** Lets the user choose how long before the start or the end of a task a reminder is sent, and to whom. */
export default function SelectNoticeTimeAndMember(props: ScreenProps<Props>) {
  const { componentId, title, field, beginMil, endMil, onChangeTime, onChangeMember } = props;
  const [time, setTime] = useState(props.timeSelect);
  const [member, setMember] = useState(props.memberSelect);

  const distances: Record<string, Ms | undefined> = {
    // eslint-disable-next-line react-hooks/purity -- each render needs the current time
    begin_notice: Math.abs(beginMil - timeTruncateToMinute(Date.now())),
    end_notice: Math.abs(endMil - beginMil),
  };
  const distance = distances[field] ?? -1;
  const confirm = useGuardedPress(() => {
    onChangeTime(field, time);
    onChangeMember(field, member);
    leave(componentId);
  });
  return (
    <Page title={title} right={<ClickableText clickable text="确定" pressFunc={confirm} />}>
      <FormScrollView>
        <Text style={styles.heading}>时间选择</Text>
        {NoticeTime.map(({ text, timeMinute }, row) => (
          <Row
            key={text}
            text={text}
            disabled={distance < timeMinute * MINUTE}
            isChosen={row === time}
            onPress={() => setTime(row)}
          />
        ))}
        <Text style={[styles.heading, styles.next]}>成员选择</Text>
        {NoticeMember.map(({ text }, row) => (
          <Row key={text} text={text} isChosen={row === member} onPress={() => setMember(row)} />
        ))}
      </FormScrollView>
    </Page>
  );
}

interface RowProps {
  text: string;
  disabled?: boolean;
  isChosen: boolean;
  onPress: () => void;
}

const Row = ({ text, disabled = false, isChosen, onPress }: RowProps) => (
  <Pressable role="radio" aria-checked={isChosen} disabled={disabled} style={styles.row} onPress={onPress}>
    <Text style={[Type.row, disabled && styles.disabled]}>{text}</Text>
    {isChosen && <IconFont name="complete" size={20} color={Colors.primary} />}
  </Pressable>
);

const styles = StyleSheet.create({
  heading: { ...Type.note, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8 },
  next: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: Colors.line },
  row: {
    height: 48,
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  disabled: { color: Colors.inactive },
});
