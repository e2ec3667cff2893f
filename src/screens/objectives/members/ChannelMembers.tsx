import { useState, type ReactNode } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { modifyChannelAdmin } from "@/actions/messaging/channels";
import { Colors, Type } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { useDispatch, useSelector } from "@/store/hooks";
import { isObjectiveMember } from "@/store/objectives/selectors";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Page } from "@/ui/kit/pages/Page";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { StaffNameCell } from "@/ui/kit/people/StaffNameCell";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";
import { SwipeableRow } from "@/ui/kit/rows/SwipeableRow";
import { addPeopleToChannel, choosePeople } from "@/ui/pickers/choose";

import { sendChange } from "../changes";
import { useMembers } from "./useMembers";

/** Lists the admins and the participants of an objective. Its members can change both. */
export default function ChannelMembers({ channelId, componentId }: ScreenProps<{ channelId: Id }>) {
  const dispatch = useDispatch();
  const operable = useSelector((state) => isObjectiveMember(state, channelId));
  const { admins, participants, remove } = useMembers(channelId, componentId);
  const [activeRow, setActiveRow] = useState("");
  const toIds = (staffs: StaffView[]) => new Set(staffs.map(({ user_id }) => user_id));
  const adminIds = toIds(admins);

  const makeAdmin = useGuardedPress((userId: Id) =>
    dispatch(sendChange(modifyChannelAdmin(channelId, userId))),
  );
  const replaceAdmin = () =>
    dispatch(
      choosePeople({
        mode: "single",
        title: "选择负责人",
        disabled: adminIds,
        accept: ([staff]) => dispatch(sendChange(modifyChannelAdmin(channelId, staff!.user_id))),
      }),
    );

  return (
    <Page title="成员">
      <ScrollView>
        <Group title="责任人" />
        {admins.map((staff) => (
          <Member key={staff.user_id} staff={staff} onPressIn={() => setActiveRow("")}>
            {operable && <RowButton text="更换责任人" onPress={() => void replaceAdmin()} />}
          </Member>
        ))}
        <Group title="参与人">
          {operable && (
            <>
              <IconButton
                accessibilityLabel="添加参与人"
                iconName="details_member"
                iconSize={20}
                iconColor={Colors.textWeak}
                color={Colors.panel}
                onPress={() => void dispatch(addPeopleToChannel(channelId))}
              />
              <IconButton
                accessibilityLabel="移除参与人"
                iconName="delete"
                iconSize={20}
                iconColor={Colors.textWeak}
                color={Colors.panel}
                onPress={() => showModal("ChannelDeleteMembers", { channelId })}
              />
            </>
          )}
        </Group>
        {participants.map((staff) => (
          <SwipeableRow
            key={staff.user_id}
            active={activeRow === staff.user_id}
            onSwipeableWillOpen={() => setActiveRow(staff.user_id)}
            rightButtons={
              operable
                ? [{ text: "移除", color: Colors.danger, pressAction: () => void remove([staff.user_id]) }]
                : undefined
            }
          >
            <Member staff={staff} onPressIn={() => setActiveRow(staff.user_id)}>
              {operable && !adminIds.has(staff.user_id) && (
                <RowButton text="设为责任人" onPress={() => makeAdmin(staff.user_id)} />
              )}
            </Member>
          </SwipeableRow>
        ))}
      </ScrollView>
    </Page>
  );
}

function Group({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <View style={styles.group}>
      <Text style={styles.title}>{title}</Text>
      {children}
    </View>
  );
}

interface MemberProps {
  staff: StaffView;
  onPressIn: () => void;
  children: ReactNode;
}

function Member({ staff, onPressIn, children }: MemberProps) {
  return (
    <SelectableRow
      avatar={<StaffIcon size={42} avatar={staff.avatar} />}
      description={<StaffNameCell staff={staff} />}
      beside={children}
      onPressIn={onPressIn}
      background={Colors.surface}
      containerStyle={styles.row}
    />
  );
}

function RowButton({ text, onPress }: { text: string; onPress: () => void }) {
  const press = useGuardedPress(onPress);
  return (
    <Pressable accessibilityRole="button" hitSlop={10} onPress={press} style={styles.button}>
      <Text style={styles.buttonText}>{text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  group: {
    height: 44,
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: Colors.panel,
    gap: 8,
  },
  title: { ...Type.note, flex: 1 },
  row: { paddingLeft: 16 },
  button: {
    width: 84,
    height: 24,
    borderRadius: 8,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: Colors.primary,
  },
  buttonText: { fontSize: 12, color: Colors.onFill },
});
