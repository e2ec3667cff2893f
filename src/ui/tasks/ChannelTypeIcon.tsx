import { Image, StyleSheet } from "react-native";

import { ElementColors } from "@/constants/theme";
import type { Channel } from "@/records/messaging";
import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import { useSelector } from "@/store/hooks";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { TaskTypeIcon } from "@/ui/kit/icons/TaskTypeIcon";

import logo from "@assets/pictures/logo.png";

interface Props {
  channelType: Channel["type"];
  /** The type of the task. Null for a task without a type. */
  instanceType?: string | null;
}

const SIZE = 40;

/** An icon for the kind of work that a channel belongs to. The company chat has the logo. */
export function ChannelTypeIcon({ channelType, instanceType = "Task" }: Props) {
  const icon = useSelector((state) => getCollaborationDataMetaByKey(state, instanceType ?? "")?.icon);
  if (channelType === "Default") return <Image source={logo} style={styles.logo} />;
  if (channelType === "Objective")
    return <IconFont name="mubiao1" size={SIZE} color={ElementColors.objective} />;
  if (channelType !== "Task" || instanceType === null) return null;
  return <TaskTypeIcon name={icon ?? ""} size={SIZE} color={ElementColors.task} />;
}

const styles = StyleSheet.create({ logo: { width: SIZE, height: SIZE, borderRadius: SIZE / 2 } });
