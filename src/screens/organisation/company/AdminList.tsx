import { useEffect } from "react";
import { FlatList, StyleSheet } from "react-native";

import { getEnterpriseAdmins } from "@/actions/organisation/enterprises";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { Colors } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import { getAdminIds } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getAdmins } from "@/store/staffs/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { LoadState } from "@/ui/kit/pages/LoadState";
import { Page } from "@/ui/kit/pages/Page";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { StaffNameCell } from "@/ui/kit/people/StaffNameCell";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";

/** Lists the administrators, who can change the company, its departments and its people. */
export default function AdminList() {
  const dispatch = useDispatch();
  const adminIds = useSelector(getAdminIds);
  const load = useLoadMissing(!adminIds, () => dispatch(getEnterpriseAdmins()));
  return (
    <Page title="管理员名单">
      {adminIds ? <Admins adminIds={adminIds} /> : <LoadState load={load} emptyText="管理员" />}
    </Page>
  );
}

function Admins({ adminIds }: { adminIds: Id[] }) {
  const dispatch = useDispatch();
  const admins = useSelector(getAdmins);
  // For people who have just become administrators, only the id is known.
  useEffect(() => void dispatch(loadStaffViewsIfNeed(adminIds)), [dispatch, adminIds]);
  const open = useGuardedPress((userId: Id) => showModal("StaffProfile", { userId }));
  return (
    <FlatList
      data={admins ?? []}
      keyExtractor={({ user_id }) => user_id}
      style={styles.list}
      renderItem={({ item }) => (
        <SelectableRow
          avatar={<StaffIcon size={40} avatar={item.avatar} />}
          description={<StaffNameCell staff={item} />}
          holdLineAction={() => open(item.user_id)}
          containerStyle={styles.row}
        />
      )}
    />
  );
}

const styles = StyleSheet.create({
  list: { borderTopWidth: 8, borderTopColor: Colors.panel },
  row: { paddingLeft: 12 },
});
