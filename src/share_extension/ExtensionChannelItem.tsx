import { afterPaint } from "@/common/afterPaint";
import { Colors } from "@/constants/theme";
import type { Channel } from "@/records/messaging";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { ChoiceRow } from "@/ui/kit/rows/ChoiceRow";

interface Props {
  channel: Channel;
  isCurrent: boolean;
  onSelectChannel: (channel: Channel) => void;
}

export function ExtensionChannelItem({ channel, isCurrent, onSelectChannel }: Props) {
  const select = useGuardedPress(() => afterPaint(() => onSelectChannel(channel)));
  return (
    <ChoiceRow
      text={channel.name}
      lines={1}
      isCurrent={isCurrent}
      mark={isCurrent && <IconFont name="wanchengicon" size={20} color={Colors.primary} />}
      onPress={select}
    />
  );
}
