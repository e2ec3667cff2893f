import { StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useLongPressAround } from "@/ui/kit/buttons/DoubleTapTouchable";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

/** The members that a post mentions, by full name (`getFullNameOfStaff`). */
export type MentionMembers = Record<string, { user_id: Id } | undefined>;

interface Props {
  mentionName: string;
  mentionMembers: MentionMembers;
}

/** "@" and a name. The name of a mentioned member is colored and opens the member's profile. */
export function AtMention({ mentionName, mentionMembers }: Props) {
  const userId = mentionMembers[mentionName]?.user_id;
  const openProfile = useGuardedPress(() => userId && showModal("StaffProfile", { userId }));
  const openMenu = useLongPressAround();
  // "All" stands for everybody in the channel.
  const hasProfile = userId && userId !== "All";
  return (
    <Text
      accessibilityRole={hasProfile ? "link" : undefined}
      style={userId && styles.member}
      onPress={hasProfile ? openProfile : undefined}
      onLongPress={hasProfile ? openMenu : undefined}
    >
      @{mentionName}
    </Text>
  );
}

const styles = StyleSheet.create({ member: { color: Colors.link } });
