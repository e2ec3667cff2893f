import { StyleSheet, View } from "react-native";

import { alert } from "@/navigation/alert";
import { askFor, type Answer } from "@/navigation/askFor";
import { goToAssignScreen } from "@/navigation/helpers";
import { leave, type ScreenProps } from "@/navigation/nav";
import { useDispatch, useSelector } from "@/store/hooks";
import { isCurrentUserAdmin } from "@/store/roles/selectors";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { askOption } from "@/ui/kit/dialogs/askOption";
import { Page } from "@/ui/kit/pages/Page";
import { Gap } from "@/ui/lists/BlockList";
import { DepartmentBreadcrumb } from "@/ui/pickers/DepartmentBreadcrumb";
import { useDepartment, type DepartmentPage } from "@/ui/pickers/useDepartment";

import { ContactAdminTip } from "../ContactAdminTip";
import { changeMembers } from "./changeMembers";
import { DepartmentContent } from "./DepartmentContent";

interface Props {
  departmentId: number;
  editStatus?: boolean;
  /** In edit mode, receives whether the department was deleted. */
  answer?: Answer<boolean>;
}

/** Shows a department, or lets administrators edit it. */
export default function Department({ departmentId, answer, componentId, ...rest }: ScreenProps<Props>) {
  const page = useDepartment(departmentId);
  const { department, path } = page;
  const isAdmin = useSelector(isCurrentUserAdmin);
  // The user can lose the administrator role while the screen is open.
  const editStatus = rest.editStatus && isAdmin;
  const open = useGuardedPress(({ id }: { id: number }) =>
    goToAssignScreen("Department", { departmentId: id }),
  );
  const edit = async () => {
    const isDeleted = await askFor<boolean>("Department", (editorAnswer) => ({
      departmentId,
      editStatus: true,
      answer: editorAnswer,
    }));
    if (isDeleted) leave(componentId);
  };

  const foot = editStatus ? (
    <EditButtons page={page} onDeleted={() => (answer ? void answer.submit(true) : leave(componentId))} />
  ) : isAdmin ? (
    <PrimaryButton text="修改部门/员工" onPress={edit} style={styles.edit} />
  ) : (
    <ContactAdminTip tipText="需要修改部门资料，请联系" tipStyle={styles.tip} />
  );
  return (
    <Page title={department?.name} backText={editStatus ? "取消" : undefined} foot={department && foot}>
      <Gap />
      {!editStatus && !!path?.length && <DepartmentBreadcrumb itemsRender={path} pickItemAction={open} />}
      <DepartmentContent page={page} editStatus={editStatus} />
    </Page>
  );
}

const batchModes = { 批量移动成员: "move", 批量离职成员: "dismiss" } as const;

function EditButtons({ page, onDeleted }: { page: DepartmentPage; onDeleted: () => void }) {
  const { id, members, manager } = page;
  const dispatch = useDispatch();
  const openBatches = async () => {
    const mode = await askOption(batchModes);
    if (mode) await dispatch(changeMembers(id, mode));
  };
  const openSettings = async () => {
    const isDeleted = await askFor("ModifyDepartment", { departmentId: id });
    if (isDeleted) alert("部门已删除", "", [{ text: "确认", onPress: onDeleted }]);
  };
  return (
    <View style={styles.buttons}>
      {(!!members?.length || manager) && (
        <OutlineButton text="批量操作" onPress={openBatches} style={styles.button} />
      )}
      <OutlineButton text="部门设置" onPress={openSettings} style={styles.button} />
    </View>
  );
}

const styles = StyleSheet.create({
  edit: { marginHorizontal: 16, marginVertical: 8 },
  tip: { paddingVertical: 12 },
  buttons: { paddingHorizontal: 16, paddingVertical: 8, flexDirection: "row", gap: 12 },
  button: { flex: 1 },
});
