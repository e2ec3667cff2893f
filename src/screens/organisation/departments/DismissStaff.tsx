import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { getFullNameOfStaff } from "@/domain/staffNames";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { getStaffByUserId, makeGetStaffsByUserIds } from "@/store/staffs/selectors";
import { AppStatusBar } from "@/ui/kit/bars/AppStatusBar";
import { TitleBar } from "@/ui/kit/bars/TitleBar";
import { ClearButton } from "@/ui/kit/buttons/ClearButton";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { OptionSetting } from "@/ui/kit/forms/OptionSetting";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { choosePeople } from "@/ui/pickers/choose";

import { dismissPeople } from "./dismissPeople";

interface Props {
  /** Receives true once the people have been dismissed. */
  answer: Answer<boolean>;
  userIds: Id[];
}

/** Dismisses people from the company after a confirmation. The user can choose who takes over their work. */
export default function DismissStaff({ answer, userIds }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const [getStaffs] = useState(makeGetStaffsByUserIds);
  const leavingStaffs = useSelector((state) => getStaffs(state, userIds)) ?? [];
  const [successorId, setSuccessorId] = useState<Id | null>(null);
  const successor = useSelector((state) => getStaffByUserId(state, successorId ?? ""));
  const [isSending, setSending] = useState(false);

  const chooseSuccessor = useGuardedPress(async () => {
    const disabled = new Set(userIds);
    const people = await dispatch(
      choosePeople({ mode: "single", title: "选择接手人", canCopy: false, disabled }),
    );
    if (people) setSuccessorId(people[0]?.user_id ?? null);
  });
  const send = async () => {
    setSending(true);
    const isDone = await dispatch(dismissPeople(userIds, successorId));
    setSending(false);
    if (isDone) await answer.submit(true);
  };

  const names = `“${leavingStaffs.map(getFullNameOfStaff).join("、")}”`;
  return (
    <ScreenContainer>
      <AppStatusBar />
      <TitleBar title="离职成员" />
      {userIds.length ? (
        <ScrollView contentContainerStyle={styles.page}>
          <View style={styles.texts}>
            <Text style={styles.question}>确定将{names}离职吗？</Text>
            <Text style={styles.note}>{names}将从TA参与的任务/目标中退出，且退出公司。</Text>
            <Text style={styles.note}>若指定接受人，{names}的所有任务/目标将转交给接手人。</Text>
          </View>
          <OptionSetting
            label="接手人"
            optional
            placeholder="请选择接手人"
            value={{ value: successor && getFullNameOfStaff(successor) }}
            optionAction={chooseSuccessor}
            icon={successorId ? <ClearButton onPress={() => setSuccessorId(null)} /> : <View />}
          />
        </ScrollView>
      ) : (
        <NoDataPlaceholder value="成员" />
      )}
      <View style={styles.buttons}>
        <OutlineButton text="取消" onPress={answer.cancel} style={styles.button} />
        {userIds.length > 0 && (
          <PrimaryButton text="确定" onPress={send} processing={isSending} style={styles.button} />
        )}
      </View>
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({
  page: { paddingVertical: 16 },
  texts: { paddingHorizontal: 16, gap: 12 },
  question: { ...Type.row, fontWeight: "bold", lineHeight: 26 },
  note: { ...Type.note, lineHeight: 22 },
  buttons: { paddingHorizontal: 16, paddingVertical: 8, flexDirection: "row", gap: 12 },
  // With a basis of 0, the button with a border and padding would be wider.
  button: { flexGrow: 1, flexBasis: "40%" },
});
