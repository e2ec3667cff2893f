import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { updateChannelDisturbing } from "@/actions/messaging/channels";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { showOperateResult } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Channel } from "@/records/messaging";
import { checkIfChannelMember } from "@/store/channels/members";
import { getChannel } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentUserId } from "@/store/users/selectors";
import { Toggle } from "@/ui/kit/buttons/Toggle";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

/** A settings row for muting a channel, shown only to its members. */
export function ChannelDisturbSwitch({ channelId }: { channelId: Id }) {
  const channel = useSelector((state) => getChannel(state, channelId));
  const isMember = checkIfChannelMember(channel, useSelector(getCurrentUserId));
  return channel && isMember ? <MuteRow key={channelId} channel={channel} /> : null;
}

function MuteRow({ channel }: { channel: Channel }) {
  const dispatch = useDispatch();
  // The switch changes at once, while the channel's record is updated later by an event from the service.
  const [chosen, setChosen] = useState<boolean>();
  const toggle = useGuardedPress(async (mute: boolean) => {
    setChosen(mute);
    const value = mute ? "no_disturbing" : "disturbing";
    const { error } = await dispatch(updateChannelDisturbing(channel.id, value));
    // The change may have succeeded despite the error, so the switch shows the channel's record again.
    if (error) setChosen(undefined);
    void showOperateResult(!error, error ? "设置失败" : "设置成功");
  });
  return (
    <View style={styles.group}>
      <View style={styles.row}>
        <Text style={styles.label}>消息免打扰</Text>
        <Toggle label="消息免打扰" value={chosen ?? !channel.notify_props?.disturbing} onChange={toggle} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { paddingTop: 8, backgroundColor: ElementColors.listPanel },
  row: {
    height: 52,
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    backgroundColor: Colors.surface,
  },
  label: Type.row,
});
