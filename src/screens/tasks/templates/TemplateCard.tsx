import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { showModal } from "@/navigation/helpers";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import type { TaskTemplate } from "@/records/tasks";
import { useSelector } from "@/store/hooks";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { useImageSource } from "@/ui/kit/icons/imageSource";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";

interface Props {
  item: TaskTemplate;
  itemWidth: number;
  /** Whether the template is public. Public templates show their description, company templates show their creator. */
  isPublic: boolean;
}

export const TemplateCard = memo(function TemplateCard({ item, itemWidth, isPublic }: Props) {
  const picture = useImageSource(item.image_large);
  const open = useGuardedPress(() => showModal("TaskTemplatePreview", { template: item }));
  return (
    <Pressable accessibilityRole="button" onPress={open} style={[styles.card, { width: itemWidth }]}>
      <View style={styles.picture}>
        {picture && <CachedImage source={picture} contentFit="cover" style={StyleSheet.absoluteFill} />}
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {item.name}
        </Text>
        {isPublic ? (
          <Text numberOfLines={2} style={styles.description}>
            {item.description}
          </Text>
        ) : (
          <Creator userId={item.creator_id} />
        )}
      </View>
    </Pressable>
  );
});

function Creator({ userId }: { userId: string }) {
  const staff = useSelector((state) => getStaffByUserId(state, userId));
  if (!staff) return null;
  return (
    <View style={styles.creator}>
      <StaffIcon size={22} avatar={staff.avatar} />
      <Text numberOfLines={1} style={styles.creatorName}>
        {getSingleName(staff)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    marginBottom: 12,
    borderRadius: 8,
    overflow: "hidden",
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: Colors.line,
    backgroundColor: Colors.surface,
  },
  picture: { height: 120, backgroundColor: Colors.panel },
  texts: { padding: 8, gap: 4 },
  name: { ...Type.body, fontWeight: "500" },
  description: { ...Type.small, lineHeight: 17 },
  creator: { flexDirection: "row", alignItems: "center", gap: 4 },
  creatorName: { ...Type.small, flexShrink: 1 },
});
