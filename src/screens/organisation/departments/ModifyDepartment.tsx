import { useState } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { deleteDepartment, loadSingleDepartment, modifyDepartment } from "@/actions/organisation/departments";
import type { DepartmentBody } from "@/client/routes/organisation";
import { Colors } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { alert } from "@/navigation/alert";
import { askFor, type Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import type { DepartmentView } from "@/records/organisation";
import { getDepartmentViewById } from "@/store/departments/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { showToast } from "@/ui/kit/dialogs/showToast";
import { LoadState } from "@/ui/kit/pages/LoadState";
import { Page } from "@/ui/kit/pages/Page";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { chooseDepartments, chooseStaff } from "@/ui/pickers/choose";

import { ValueRow } from "../ValueRow";
import { isNameFree } from "./isNameFree";

interface Props {
  /** Receives true once the department has been deleted. */
  answer: Answer<boolean>;
  departmentId: number;
}

/** The settings of a department, changed one at a time. */
export default function ModifyDepartment({ answer, departmentId }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const department = useSelector((state) => getDepartmentViewById(state, departmentId));
  const [isDeleting, setDeleting] = useState(false);
  const load = async () => {
    const result = await dispatch(loadSingleDepartment(departmentId));
    return result.error?.status_code === 404 ? { data: null } : result;
  };
  const remove = async () => {
    setDeleting(true);
    const { error } = await dispatch(deleteDepartment(departmentId));
    if (!error) return answer.submit(true);
    setDeleting(false);
    showToast("删除部门失败");
  };
  // The event can arrive before the response. A department that the user is deleting must not be loaded again.
  const isMissing = !department && !isDeleting;
  const request = useLoadMissing(isMissing, load);
  return (
    <Page title="修改部门设置">
      {department && <Settings department={department} isDeleting={isDeleting} remove={remove} />}
      {isMissing && <LoadState load={request} emptyText="部门" />}
    </Page>
  );
}

type Change = Partial<DepartmentBody>;

interface SettingsProps {
  department: DepartmentView;
  isDeleting: boolean;
  remove: () => Promise<void>;
}

function Settings({ department, isDeleting, remove }: SettingsProps) {
  const { id, name, parent_id, roles_map } = department;
  const dispatch = useDispatch();
  const superior = useSelector((state) => getDepartmentViewById(state, parent_id));
  const manager = useSelector((state) => getStaffByUserId(state, roles_map.Manager ?? ""));
  const hrg = useSelector((state) => getStaffByUserId(state, roles_map.Hrg ?? ""));

  const send = async (change: Change) => {
    const { error } = await dispatch(modifyDepartment(change, id, "single"));
    if (!error?.isOutdated) showToast(error ? "修改失败" : "修改成功");
    return !error;
  };
  const rename = async () => {
    const check = (text: string) => (text.trim() ? "" : "请输入部门名称");
    const accept = async (text: string) =>
      (await dispatch(isNameFree(text.trim(), parent_id, id))) && send({ name: text.trim() });
    await askFor("EditItemScreen", { title: "部门名称", value: name, check }, accept);
  };
  const chooseHolder = (title: string, holderId: string | undefined, field: "manager_id" | "hrg_id") => () =>
    dispatch(
      chooseStaff({
        mode: "single",
        title,
        fixed: new Set(holderId ? [holderId] : []),
        accept: ([chosen]) => send({ [field]: chosen!.user_id }),
      }),
    );
  const chooseSuperior = () =>
    dispatch(
      chooseDepartments({
        mode: "single",
        disabled: new Set([id]),
        accept: async ([chosen]) =>
          chosen!.id === parent_id ||
          ((await dispatch(isNameFree(name, chosen!.id, id))) && send({ parent_id: chosen!.id })),
      }),
    );
  const askToRemove = () =>
    alert("确定删除该部门吗?", "", [
      { text: "取消", style: "cancel" },
      { text: "删除", style: "destructive", onPress: () => void remove() },
    ]);

  const isRoot = !parent_id;
  return (
    <ScrollView contentContainerStyle={styles.page}>
      {!isRoot && <Row label="部门名称" value={name} change={rename} />}
      <Row
        label="部门主管"
        value={getSingleName(manager)}
        change={chooseHolder("选择主管", roles_map.Manager, "manager_id")}
      />
      <Row
        label="人事专员"
        value={getSingleName(hrg)}
        change={chooseHolder("选择人事专员", roles_map.Hrg, "hrg_id")}
      />
      {!isRoot && <Row label="上级部门" value={superior?.name} change={chooseSuperior} />}
      {!isRoot && (
        <OutlineButton
          text="删除该部门"
          color={Colors.danger}
          processing={isDeleting}
          onPress={askToRemove}
          style={styles.remove}
        />
      )}
    </ScrollView>
  );
}

interface RowProps {
  label: string;
  value?: string | null;
  change: () => unknown;
}

function Row({ label, value, change }: RowProps) {
  return <ValueRow label={label} itemValue={value} itemAction={useGuardedPress(change)} />;
}

const styles = StyleSheet.create({
  page: { paddingTop: 8, paddingLeft: 16 },
  remove: { marginTop: 24, marginRight: 16 },
});
