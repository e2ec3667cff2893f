import { StyleSheet, View } from "react-native";

import { changeOpacity } from "@/common/colors";
import { ElementColors } from "@/constants/theme";
import { isChannelObjective, isChannelTask } from "@/domain/channels";
import { Text } from "@/platform/text";
import type { Channel } from "@/records/messaging";

/** Shows whether a channel belongs to a task or an objective. The company chat has no tag. */
export function ChannelTypeTag({ channel }: { channel: Pick<Channel, "type"> | null | undefined }) {
  const isTask = isChannelTask(channel);
  if (!isTask && !isChannelObjective(channel)) return null;
  return (
    <View style={[styles.tag, isTask ? styles.task : styles.objective]}>
      <Text style={[styles.text, isTask ? styles.taskText : styles.objectiveText]}>
        {isTask ? "任务" : "目标"}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: { width: 36, height: 16, marginLeft: 4, borderRadius: 4, alignItems: "center" },
  text: { fontSize: 12, lineHeight: 16, fontWeight: "bold" },
  task: { backgroundColor: changeOpacity(ElementColors.task, 0.2) },
  taskText: { color: ElementColors.task },
  objective: { backgroundColor: changeOpacity(ElementColors.objective, 0.2) },
  objectiveText: { color: ElementColors.objective },
});
