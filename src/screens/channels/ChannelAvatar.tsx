import { Image, StyleSheet, View } from "react-native";
import { shallowEqual } from "react-redux";

import { Colors } from "@/constants/theme";
import type { Id } from "@/records/common";
import { useSelector } from "@/store/hooks";
import { getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import type { RootState } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";

import logo from "@assets/pictures/logo_square.png";

interface Props {
  /** The members in the channel's order. The screen that lists the channels loads their records. */
  staffIds: Id[] | undefined;
  /** Whether this is the company chat, which shows the logo. */
  isDefaulted?: boolean;
  size?: number;
}

/** The picture of a channel, made of the avatars of its first members. */
export function ChannelAvatar({ staffIds, isDefaulted = false, size = 50 }: Props) {
  const avatarPaths = useSelector(
    (state) => getAvatarPaths(state, isDefaulted ? [] : staffIds),
    shallowEqual,
  );
  if (!staffIds || !(isDefaulted || avatarPaths.length)) return null;

  const renderAvatar = (i: number, side: number) => (
    <StaffIcon key={i} size={side} avatar={{ small: avatarPaths[i]! }} style={styles.face} />
  );
  const half = (size - GAP) / 2;
  const rows =
    avatarPaths.length === 3
      ? [[0], [1, 2]]
      : [
          [0, 1],
          [2, 3],
        ];
  return (
    <View style={[styles.square, { width: size, height: size }]}>
      {isDefaulted ? (
        <Image source={logo} style={{ width: size, height: size }} />
      ) : avatarPaths.length === 1 ? (
        renderAvatar(0, size)
      ) : (
        rows.map((row, i) => (
          <View key={i} style={styles.row}>
            {row.map((index) => renderAvatar(index, half))}
          </View>
        ))
      )}
    </View>
  );
}

const GAP = 1;

/** Returns the paths of the avatars to show: one, three or four, or none until the members are loaded. */
function getAvatarPaths(state: RootState, staffIds: Id[] = []): string[] {
  const staffs = getCurrentEnterpriseAllStaffs(state);
  const found: Id[] = [];
  for (const id of staffIds) {
    if (staffs[id]) found.push(id);
    if (found.length === 4) break;
  }
  const userId = getCurrentUserId(state);
  const shown = found.length === 2 ? [found.find((id) => id !== userId)!] : found;
  return shown.map((id) => staffs[id]?.avatar?.small ?? "");
}

const styles = StyleSheet.create({
  square: {
    borderRadius: 12,
    overflow: "hidden",
    alignItems: "center",
    justifyContent: "center",
    gap: GAP,
    backgroundColor: Colors.icon,
  },
  row: { flexDirection: "row", gap: GAP },
  face: { borderRadius: 0 },
});
