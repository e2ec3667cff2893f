import { useEffect } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { SECOND } from "@/constants/general";
import { Colors, Type } from "@/constants/theme";
import { dismissOverlay, goToScreenChannel } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useSelector } from "@/store/hooks";
import { isTaskMember } from "@/store/tasks/members";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

interface Props {
  /** The task that was created. */
  channel: { id: Id; name: string };
  parentIds?: Id[];
}

/** Shows for a moment that a task was created, with a button to open the task for users who may see it. */
export default function ActionableFeedback({ channel, parentIds, componentId }: ScreenProps<Props>) {
  const isMember = useSelector((state) => isTaskMember(state, channel.id));
  useEffect(() => {
    const timer = setTimeout(() => dismissOverlay(componentId), 3 * SECOND);
    return () => clearTimeout(timer);
  }, [componentId]);
  const openTask = useGuardedPress(async () => {
    await dismissOverlay(componentId);
    goToScreenChannel({ channelId: channel.id });
  });
  return (
    <View style={styles.screen}>
      <View accessibilityRole="alert" style={styles.card}>
        <View style={styles.texts}>
          <View style={styles.line}>
            <IconFont name="radiobox1" size={18} color={Colors.onFill} />
            <Text style={styles.title}>创建成功</Text>
          </View>
          <Text numberOfLines={1} style={styles.name}>
            {channel.name}
          </Text>
        </View>
        {(isMember || !!parentIds?.length) && (
          <Pressable accessibilityRole="button" style={styles.button} onPress={openTask}>
            <Text style={styles.buttonText}>立即查看</Text>
          </Pressable>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, paddingTop: 56, pointerEvents: "box-none" },
  card: {
    marginHorizontal: 12,
    padding: 12,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    borderRadius: 8,
    backgroundColor: Colors.primary,
    elevation: 3,
    boxShadow: "0 2px 8px rgba(0, 0, 0, 0.2)",
  },
  texts: { flex: 1, gap: 4 },
  line: { flexDirection: "row", alignItems: "center", gap: 6 },
  title: { ...Type.body, fontWeight: "bold", color: Colors.onFill },
  name: { ...Type.note, color: Colors.onFill },
  button: { paddingHorizontal: 14, paddingVertical: 8, borderRadius: 18, backgroundColor: Colors.surface },
  buttonText: { ...Type.note, color: Colors.primary },
});
