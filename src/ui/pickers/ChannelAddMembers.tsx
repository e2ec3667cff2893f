import { useMemo } from "react";

import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import { useSelector } from "@/store/hooks";
import { getObjective } from "@/store/objectives/selectors";
import { getTaskById } from "@/store/tasks/selectors";

import type { Picker } from "./openPicker";
import SelectChannelMembers from "./SelectChannelMembers";

interface Props {
  picker: Picker;
  channelId: Id;
}

/**
 * Lets the user add people to a task or an objective. The current participants come from the store, because others can
 * join while the picker is open.
 */
export default function ChannelAddMembers({ picker, channelId, ...screen }: ScreenProps<Props>) {
  const participantIds = useSelector(
    (state) => (getTaskById(state, channelId) ?? getObjective(state, channelId))?.participant_ids,
  );
  const ownPicker = useMemo(() => ({ ...picker, fixed: new Set(participantIds) }), [picker, participantIds]);
  return <SelectChannelMembers {...screen} picker={ownPicker} />;
}
