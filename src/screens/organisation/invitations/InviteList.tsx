import { useEffect, useState } from "react";
import { FlatList, StyleSheet, View } from "react-native";

import { loadEnterpriseInvites, resendInvite } from "@/actions/organisation/invites";
import { AppEventBus } from "@/common/appEventBus";
import { Type } from "@/constants/theme";
import { showOperateResult } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Invite } from "@/records/organisation";
import { useDispatch } from "@/store/hooks";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { LoadState } from "@/ui/kit/pages/LoadState";
import { Page } from "@/ui/kit/pages/Page";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";

interface Props {
  /** Undefined if the page below has not loaded the invitations yet. */
  inviteList?: Invite[];
}

/** Lists the people who have been invited and have not joined yet. */
export default function InviteList({ inviteList }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const [invites, setInvites] = useState(inviteList);
  const [resentIds, setResentIds] = useState<ReadonlySet<Id>>(new Set());
  useEffect(() => AppEventBus.on("UpdateInvites", setInvites), []);
  const load = useLoadMissing(!invites, async () => {
    const result = await dispatch(loadEnterpriseInvites());
    if (result.data) setInvites(result.data);
    return result;
  });

  const send = async (id: Id) => {
    setResentIds((ids) => new Set(ids).add(id));
    const { error } = await dispatch(resendInvite(id));
    if (!error) return;
    setResentIds((ids) => new Set([...ids].filter((sent) => sent !== id)));
    void showOperateResult(false, "邀请失败");
  };
  return (
    <Page title="已邀请未加入">
      <FlatList
        data={invites}
        keyExtractor={({ invite_id, id = invite_id }) => id}
        extraData={resentIds}
        contentContainerStyle={styles.list}
        ListEmptyComponent={invites ? <Text style={styles.empty}>暂无邀请</Text> : <LoadState load={load} />}
        renderItem={({ item: { invite_id, id = invite_id, props } }) => (
          <SelectableRow
            description={
              <View style={styles.person}>
                <Text numberOfLines={1} style={Type.row}>
                  {props?.username}
                </Text>
                <Text style={Type.note}>{props?.phone}</Text>
              </View>
            }
            beside={
              resentIds.has(id) ? (
                <Text style={styles.sent}>已邀请</Text>
              ) : (
                <OutlineButton small text="再邀请" onPress={() => send(id)} />
              )
            }
            containerStyle={styles.row}
          />
        )}
      />
    </Page>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1 },
  empty: { ...Type.note, marginTop: 64, textAlign: "center" },
  row: { paddingLeft: 16 },
  person: { flex: 1, marginRight: 12, gap: 4 },
  sent: { ...Type.note, paddingHorizontal: 10 },
});
