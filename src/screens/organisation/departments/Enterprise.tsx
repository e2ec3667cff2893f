import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadEnterpriseInvites } from "@/actions/organisation/invites";
import { AppEventBus } from "@/common/appEventBus";
import { Colors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { showModal, showSearchModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Invite } from "@/records/organisation";
import { getCurrentEnterpriseId, getOpenInviteIds } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { isCurrentUserAdmin } from "@/store/roles/selectors";
import { SearchBar } from "@/ui/kit/bars/SearchBar";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { askOption } from "@/ui/kit/dialogs/askOption";
import { IconBadge } from "@/ui/kit/icons/IconBadge";
import { Page } from "@/ui/kit/pages/Page";
import { useLoad } from "@/ui/kit/pages/useLoad";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";
import { useDepartment } from "@/ui/pickers/useDepartment";

import { DepartmentContent } from "./DepartmentContent";

/** Shows the company from its root department down, and the people who have not accepted their invitation yet. */
export default function Enterprise() {
  const page = useDepartment();
  const { id, department } = page;
  const isAdmin = useSelector(isCurrentUserAdmin);
  const search = useGuardedPress(() => showSearchModal());
  const openMenu = async () => {
    const action = await askOption({
      公司资料: () => showModal("EnterpriseView"),
      ...(isAdmin && {
        "修改部门/员工": () => showModal("Department", { departmentId: id, editStatus: true }),
      }),
    });
    action?.();
  };
  return (
    <Page
      title={department?.name ?? "团队"}
      right={
        <IconButton
          accessibilityLabel="更多"
          iconName="function_"
          iconSize={22}
          iconColor={Colors.text}
          onPress={openMenu}
        />
      }
    >
      <SearchBar onActive={search} marginTop={8} marginBottom={8} />
      <DepartmentContent page={page} header={<Invited />} />
    </Page>
  );
}

/** Shows the people who have been invited and have not joined yet. */
function Invited() {
  const dispatch = useDispatch();
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  // Events update these ids, but not the invitations, which are therefore loaded again when the ids change.
  const openIds = useSelector(getOpenInviteIds).join();
  const [inviteList, setInviteList] = useState<Invite[]>();
  const { loader, status } = useLoad(async () => {
    const result = await dispatch(loadEnterpriseInvites());
    if (result.data) {
      setInviteList(result.data);
      AppEventBus.emit("UpdateInvites", result.data);
    }
    return result;
  });
  useEffect(() => {
    if (enterpriseId) loader.start();
  }, [loader, enterpriseId, openIds]);
  const hasFailed = status === "failed";
  useEffect(() => {
    if (hasFailed) alert("获取邀请未加入的人员数据失败");
  }, [hasFailed]);

  const open = useGuardedPress(() => showModal("InviteList", { inviteList }));
  const names = inviteList?.flatMap(({ props }) => props?.username || []).join("、");
  return (
    <View style={styles.card}>
      <SelectableRow
        avatar={<IconBadge iconName="add_colleagues" iconSize={20} extraStyle={styles.badge} />}
        description={
          <View style={styles.texts}>
            <Text style={styles.title}>已邀请未加入</Text>
            {!!names && (
              <Text numberOfLines={1} style={Type.note}>
                {names}
              </Text>
            )}
          </View>
        }
        renderDefaultIcon
        holdLineAction={open}
        drawBottomBorder={false}
        containerStyle={styles.row}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    marginHorizontal: 12,
    marginBottom: 8,
    borderRadius: 12,
    backgroundColor: Colors.panel,
    overflow: "hidden",
  },
  row: { paddingLeft: 4 },
  badge: { backgroundColor: Colors.primary },
  texts: { flex: 1, gap: 4 },
  title: { ...Type.row, fontWeight: "bold" },
});
