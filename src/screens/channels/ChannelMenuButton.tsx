import { useRef } from "react";
import { Pressable, StyleSheet, View, type ViewInstance } from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import type { Channel } from "@/records/messaging";
import { getChannelRelationsByParentId } from "@/store/channels/selectors";
import { useSelector } from "@/store/hooks";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { askInPopover } from "@/ui/kit/dialogs/askInPopover";
import { IconFont } from "@/ui/kit/icons/IconFont";

import { getChannelMenu, type ChannelMenuEntry } from "./channelMenu";

interface Props {
  channel: Channel;
  activePage: string;
  scrollToPage: (key: string) => void;
}

export function ChannelMenuButton({ channel, activePage, scrollToPage }: Props) {
  const anchor = useRef<ViewInstance>(null);
  const hasSubtasks = useSelector((state) => !!getChannelRelationsByParentId(state, channel.id)?.length);
  const open = async () => {
    const entries = getChannelMenu({ channel, hasSubtasks, activePage, scrollToPage });
    const chosen = await askInPopover<ChannelMenuEntry>(
      anchor.current,
      (choose) =>
        entries.map((entry, i) => (
          <MenuRow key={entry.name} {...entry} isFirst={i === 0} open={() => choose(entry)} />
        )),
      { style: styles.menu },
    );
    chosen?.open();
  };
  return (
    <View ref={anchor} collapsable={false}>
      <IconButton
        accessibilityLabel="更多"
        iconName="function_"
        iconSize={24}
        iconColor={Colors.textWeak}
        diameter={30}
        onPress={open}
      />
    </View>
  );
}

const MenuRow = ({ name, icon, open, isFirst }: ChannelMenuEntry & { isFirst: boolean }) => (
  <Pressable
    accessibilityRole="menuitem"
    onPress={open}
    style={({ pressed }) => [styles.row, !isFirst && styles.line, pressed && styles.pressed]}
  >
    <IconFont name={icon} size={20} color={Colors.text} />
    <Text style={styles.name}>{name}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  menu: { width: 176, paddingHorizontal: 16 },
  row: { height: 47, flexDirection: "row", alignItems: "center", gap: 8 },
  line: { borderTopWidth: 1, borderTopColor: ElementColors.rowLine },
  pressed: { opacity: 0.75 },
  name: Type.row,
});
