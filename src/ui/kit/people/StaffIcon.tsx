import { Pressable, StyleSheet, View } from "react-native";

import { Departments } from "@/constants/domain";
import { Colors } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import { CachedImage, type CachedImageProps } from "@/platform/image";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Image } from "@/records/organisation";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";
import { useImageSource } from "@/ui/kit/icons/imageSource";

import defaultHead from "@assets/pictures/default_head.png";

/** The badge for a member's role in a channel. */
export const IChannelMemberRoleMap = {
  Creator: { icon: "chuangjianren", color: "#0266ff" },
  Admin: { icon: "principal", color: "#F25642" },
  Participant: undefined,
} as const satisfies Record<string, { icon: GlyphName; color: string } | undefined>;

export type ChannelMemberRole = keyof typeof IChannelMemberRoleMap;

const departmentRoles: Record<string, { label: string; color: string } | undefined> = {
  [Departments.DEPARTMENT_MEMBER_ROLE_MANAGER]: { label: "主管", color: Colors.success },
  [Departments.DEPARTMENT_MEMBER_ROLE_HRG]: { label: "HRG", color: "#FBBC05" },
};

const badgeSizes: Record<number, number | undefined> = { 28: 14, 40: 16, 48: 20 };

interface Props {
  size: number;
  avatar?: Pick<Image, "small"> | null;
  /** Whether a press opens the profile of `userId`, unless `pressFunc` is given. */
  clickable?: boolean;
  userId?: Id;
  /** The member's name for screen readers, where no text beside the avatar shows it. */
  name?: string | null;
  pressFunc?: () => void;
  iChannelMemberRole?: ChannelMemberRole | null;
  /** The role in a department. */
  role?: string | null;
  style?: CachedImageProps["style"];
}

/** The avatar of a member. */
export function StaffIcon({
  size,
  avatar,
  clickable = false,
  userId,
  name,
  pressFunc,
  iChannelMemberRole,
  role,
  style,
}: Props) {
  const picture = useImageSource(avatar?.small);
  const openProfile = clickable && userId ? () => showModal("StaffProfile", { userId }) : undefined;
  const action = pressFunc ?? openProfile;
  const press = useGuardedPress(action);
  const badge = iChannelMemberRole && IChannelMemberRoleMap[iChannelMemberRole];
  const department = role ? departmentRoles[role] : undefined;

  const content = (
    <>
      <CachedImage
        accessibilityLabel={(!action && name) || undefined}
        source={picture ?? defaultHead}
        // Long lists reuse their rows. Without this, the previous person's picture would stay until the new one has loaded.
        recyclingKey={avatar?.small ?? ""}
        contentFit="contain"
        style={[styles.picture, { width: size, height: size, borderRadius: size / 2 }, style]}
      />
      {badge && (
        <View style={[styles.badge, department ? styles.top : styles.bottom]}>
          <IconFont name={badge.icon} color={badge.color} size={badgeSizes[size] ?? 16} />
        </View>
      )}
      {department && (
        <View style={styles.department}>
          <Text style={[styles.label, { backgroundColor: department.color }]}>{department.label}</Text>
        </View>
      )}
    </>
  );
  if (!action) return <View style={{ width: size }}>{content}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name ? `查看${name}的资料` : "查看资料"}
      onPress={press}
      style={{ width: size }}
    >
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  picture: { backgroundColor: Colors.panel },
  badge: { position: "absolute", left: 0, borderRadius: 10, backgroundColor: Colors.surface },
  bottom: { bottom: 0 },
  // At the top, because the label of the department role takes the bottom.
  top: { top: 0 },
  // Wider than the avatar, so that the label can extend beyond it on both sides.
  department: { position: "absolute", left: -20, right: -20, bottom: -2, alignItems: "center" },
  label: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 6,
    overflow: "hidden",
    fontSize: 11,
    lineHeight: 13,
    color: Colors.onFill,
  },
});
