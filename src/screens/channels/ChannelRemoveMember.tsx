import { useEffect } from "react";
import { Pressable, ScrollView, StyleSheet } from "react-native";

import { deleteChannelMembers } from "@/actions/messaging/channels";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { loadObjectiveIfNeed } from "@/actions/work/objectives";
import { loadTasksIfNeed } from "@/actions/work/tasks";
import { toList, toRecord } from "@/common/parse";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { isChannelTask } from "@/domain/channels";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { getChannel, getChannelMemberIdsById } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getObjective } from "@/store/objectives/selectors";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { getTaskById } from "@/store/tasks/selectors";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { Page } from "@/ui/kit/pages/Page";
import { useLoad } from "@/ui/kit/pages/useLoad";

import { StaffMemberRow } from "./StaffMemberRow";

type Props = ScreenProps<{
  channelId: Id;
  /** The people who were added, as the system post lists them. */
  members: unknown;
}>;

/** Lets the user remove people who were added to a task or objective. */
export default function ChannelRemoveMember({ componentId, channelId, members }: Props) {
  const dispatch = useDispatch();
  const isTask = useSelector((state) => isChannelTask(getChannel(state, channelId)));
  const adminIds = useSelector(
    (state) => (isTask ? getTaskById(state, channelId) : getObjective(state, channelId))?.admin_ids,
  );
  const userIds = [...new Set(toList(members).map((member) => toRecord(member).user_id))].filter(isId);
  const { loader } = useLoad(() => dispatch(loadStaffViewsIfNeed(userIds)));
  useEffect(() => loader.start(), [loader]);

  const close = () => void dismissSpecifiedModal(componentId);
  return (
    <Page
      title="移除参与人"
      backText="取消"
      right={<ClickableText clickable text="完成" pressFunc={close} />}
    >
      <Loaded
        value={adminIds}
        load={() =>
          isTask ? dispatch(loadTasksIfNeed([channelId])) : dispatch(loadObjectiveIfNeed(channelId))
        }
        emptyText="参与人"
      >
        {(admins) => (
          <ScrollView contentContainerStyle={styles.list}>
            {userIds.map((id) => (
              <Member key={id} channelId={channelId} userId={id} isAdmin={admins.includes(id)} />
            ))}
          </ScrollView>
        )}
      </Loaded>
    </Page>
  );
}

const isId = (value: unknown): value is Id => typeof value === "string";

interface MemberProps {
  channelId: Id;
  userId: Id;
  isAdmin: boolean;
}

function Member({ channelId, userId, isAdmin }: MemberProps) {
  const dispatch = useDispatch();
  const staff = useSelector((state) => getStaffByUserId(state, userId));
  const isMember = useSelector((state) => !!getChannelMemberIdsById(state, channelId)?.includes(userId));
  const remove = useGuardedPress(() => dispatch(deleteChannelMembers(channelId, [userId])));
  const disabled = !isMember || isAdmin;
  if (!staff) return null;
  return (
    <StaffMemberRow staff={staff} role={isAdmin ? "Admin" : undefined}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`移除${staff.name}`}
        disabled={disabled}
        hitSlop={8}
        onPress={remove}
        style={({ pressed }) => [styles.button, disabled && styles.disabled, pressed && styles.pressed]}
      >
        <Text style={[styles.text, disabled && styles.disabledText]}>移除</Text>
      </Pressable>
    </StaffMemberRow>
  );
}

const styles = StyleSheet.create({
  list: { paddingTop: 8 },
  button: {
    width: 52,
    height: 27,
    marginRight: 8,
    borderWidth: 1,
    borderRadius: 3,
    alignItems: "center",
    justifyContent: "center",
    borderColor: Colors.primary,
    backgroundColor: ElementColors.removeButton,
  },
  disabled: { borderColor: ElementColors.disabledButtonLine, backgroundColor: ElementColors.disabledButton },
  pressed: { opacity: 0.75 },
  text: { ...Type.note, color: Colors.primary },
  disabledText: { color: Colors.inactive },
});
