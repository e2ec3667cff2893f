import { StyleSheet, View } from "react-native";
import { isChannelObjective, isChannelTask } from "@/common/channels";
import { Text } from "@/platform/text";
import type { Channel } from "@/records/messaging";

/** Says whether a channel belongs to a task or an objective; the company chat has none. */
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
  task: { backgroundColor: "rgba(24, 144, 255, 0.2)" },
  taskText: { color: "#1890FF" },
  objective: { backgroundColor: "rgba(255, 165, 2, 0.2)" },
  objectiveText: { color: "#FFA502" },
});
