import { useState } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { alert } from "@/navigation/alert";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { Page } from "@/ui/kit/pages/Page";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { StaffNameCell } from "@/ui/kit/people/StaffNameCell";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";

import { useMembers } from "./useMembers";

/** Removes several participants of an objective at once. */
export default function ChannelDeleteMembers({ channelId, componentId }: ScreenProps<{ channelId: Id }>) {
  const { participants, remove } = useMembers(channelId, componentId);
  const [selected, setSelected] = useState<Id[]>([]);
  const [isRemoving, setRemoving] = useState(false);
  const toggleMember = (id: Id) =>
    setSelected((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));

  // A selected participant may have left in the meantime.
  const chosen = selected.filter((id) => participants.some(({ user_id }) => user_id === id));
  const send = async () => {
    setRemoving(true);
    await remove(chosen);
    setRemoving(false);
  };
  const confirmRemoval = () =>
    alert("确定要移除参与人吗?", "", [
      { text: "取消", style: "cancel" },
      { text: "确认", onPress: () => void send() },
    ]);
  return (
    <Page
      title="参与人"
      backText="取消"
      right={
        <ClickableText
          text="移除"
          clickable={chosen.length > 0}
          processing={isRemoving}
          pressFunc={confirmRemoval}
        />
      }
    >
      <ScrollView>
        {participants.map((staff) => {
          const toggle = () => toggleMember(staff.user_id);
          return (
            <SelectableRow
              key={staff.user_id}
              height={68}
              canSelect
              isSelected={chosen.includes(staff.user_id)}
              selectAction={toggle}
              holdLineAction={toggle}
              avatar={<StaffIcon size={42} avatar={staff.avatar} />}
              description={<StaffNameCell staff={staff} />}
              sternIcon={<></>}
              containerStyle={styles.row}
            />
          );
        })}
      </ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({ row: { paddingLeft: 16 } });
