import { useMemo } from "react";
import { StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import type { ScreenProps } from "@/navigation/nav";
import { useSelector } from "@/store/hooks";
import { getSelectionOptions } from "@/store/views/selectors";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { Page } from "@/ui/kit/pages/Page";
import type { Picker } from "@/ui/pickers/openPicker";
import { PickerList } from "@/ui/pickers/PickerList";
import { getMemberRows } from "@/ui/pickers/rows";
import { useDepartment } from "@/ui/pickers/useDepartment";

import { getPresentIds, type OperateMode } from "./changeMembers";

interface Props {
  picker: Picker;
  departmentId: number;
  operateMode: OperateMode;
}

/** Lets the user select people of a department, to move or dismiss them together. */
export default function DepartmentMembers({ picker, departmentId, operateMode }: ScreenProps<Props>) {
  const { members, manager, load } = useDepartment(departmentId);
  const blocks = useMemo(() => [{ rows: getMemberRows(members, manager) }], [members, manager]);
  return (
    <Page
      title="部门成员"
      backText="取消"
      foot={<Foot picker={picker} departmentId={departmentId} operateMode={operateMode} />}
    >
      <PickerList picker={picker} blocks={blocks} load={load} />
    </Page>
  );
}

function Foot({ picker, departmentId, operateMode }: Props) {
  const count = useSelector((state) => getPresentIds(state, departmentId, getSelectionOptions(state)).length);
  return operateMode === "move" ? (
    <PrimaryButton text={`移动（${count}）`} onPress={picker.confirm} style={styles.button} />
  ) : (
    <OutlineButton
      text={`离职成员（${count}）`}
      color={Colors.danger}
      onPress={picker.confirm}
      style={styles.button}
    />
  );
}

const styles = StyleSheet.create({ button: { marginHorizontal: 16, marginVertical: 8 } });
