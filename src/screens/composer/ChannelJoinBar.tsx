import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { joinChannel } from "@/actions/messaging/channels";
import { Colors } from "@/constants/theme";
import { isChannelObjective, isChannelTask } from "@/domain/channels";
import { showOperateResult } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Channel } from "@/records/messaging";
import { useDispatch, useSelector } from "@/store/hooks";
import { isObjectiveMember } from "@/store/objectives/selectors";
import { isTaskMember } from "@/store/tasks/members";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

/** Shown instead of the post input to users who are not members of the channel. */
export function ChannelJoinBar({ channel }: { channel: Channel }) {
  const dispatch = useDispatch();
  const insets = useSafeAreaInsets();
  const isParticipant = useSelector(
    (state) =>
      (isChannelTask(channel) && isTaskMember(state, channel.id)) ||
      (isChannelObjective(channel) && isObjectiveMember(state, channel.id)),
  );
  const handleJoin = useGuardedPress(async () => {
    const { error } = await dispatch(joinChannel(channel.id));
    if (error) void showOperateResult(false, "加入失败，请重试");
  });

  const kind = isChannelTask(channel) ? "任务" : isChannelObjective(channel) ? "目标" : "";
  return (
    <View style={[styles.bar, { paddingBottom: insets.bottom }]}>
      <Text style={styles.prompt}>
        {isParticipant ? "你还没有参与沟通，" : `你还没有加入${kind}，`}
        {/* Not a button: Android's screen reader reaches only links within a text. */}
        <Text accessibilityRole="link" onPress={handleJoin} style={styles.link}>
          立即沟通
        </Text>
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    alignItems: "center",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: Colors.line,
    backgroundColor: Colors.surface,
  },
  prompt: { lineHeight: 52, fontSize: 15, color: Colors.textWeak },
  // Without the padding, the link would be hard to hit in browsers. Phones ignore it.
  link: { paddingVertical: 16, color: Colors.primary },
});
