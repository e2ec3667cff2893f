import { useEffect, useEffectEvent } from "react";
import { FlatList, StyleSheet } from "react-native";

import { loadStaffViewsIfNeed } from "@/actions/messaging/staffs";
import { getSingleName } from "@/common/staffNames";
import { guardBack, type ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { getChannelMemberIdsById, getChannelMembers } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { chooseSelectionOption } from "@/store/views/selection";
import { getSelectionOptions } from "@/store/views/selectors";
import type { SelectionOption } from "@/store/views/types";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { Page } from "@/ui/kit/pages/Page";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { StaffNameCell } from "@/ui/kit/people/StaffNameCell";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";

interface Props {
  channelId: Id;
  /** Takes those chosen, in the order in which they were chosen; the opener then closes the screen. */
  handleSelectMember: (chosen: SelectionOption[]) => void;
  closeAction: () => void;
}

/** Chooses people among the members of a channel. */
export default function SelectMemberInChannel({
  componentId,
  channelId,
  handleSelectMember,
  closeAction,
}: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const members = useSelector((state) => getChannelMembers(state, channelId));
  const memberIds = useSelector((state) => getChannelMemberIdsById(state, channelId));
  const chosen = useSelector(getSelectionOptions);
  const chosenIds = new Set(chosen.map(({ id }) => id));

  const onBack = useEffectEvent(closeAction);
  useEffect(
    () =>
      guardBack(componentId, () => {
        onBack();
        return true;
      }),
    [componentId],
  );

  const drawMember = ({ item }: { item: StaffView }) => {
    const choose = () => dispatch(chooseSelectionOption({ id: item.user_id, value: getSingleName(item)! }));
    return (
      <SelectableRow
        avatar={<StaffIcon size={42} avatar={item.avatar} />}
        description={<StaffNameCell staff={item} />}
        canSelect
        isSelected={chosenIds.has(item.user_id)}
        selectAction={choose}
        holdLineAction={choose}
        containerStyle={styles.row}
      />
    );
  };
  return (
    <Page
      title="人员选择"
      backText="取消"
      foot={
        <PrimaryButton
          text={chosen.length ? `确定 (${chosen.length})` : "确定"}
          disabled={!chosen.length}
          onPress={() => handleSelectMember(chosen)}
          style={styles.confirm}
        />
      }
    >
      <Loaded
        value={members}
        load={() => dispatch(loadStaffViewsIfNeed(memberIds ?? []))}
        of={memberIds}
        emptyText="成员"
      >
        {(members) => (
          <FlatList
            data={members}
            extraData={chosen}
            keyExtractor={({ user_id }) => user_id}
            renderItem={drawMember}
            style={styles.list}
          />
        )}
      </Loaded>
    </Page>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  row: { paddingLeft: 16 },
  confirm: { marginHorizontal: 16, marginVertical: 8 },
});
