import { memo, useMemo, type ReactElement } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Departments } from "@/constants/domain";
import { Colors } from "@/constants/theme";
import { goToAssignScreen, showModal } from "@/navigation/helpers";
import type { DepartmentView } from "@/records/organisation";
import { useDispatch, useSelector } from "@/store/hooks";
import { isCurrentUserAdmin } from "@/store/roles/selectors";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { LoadState } from "@/ui/kit/pages/LoadState";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { StaffNameCell } from "@/ui/kit/people/StaffNameCell";
import { EntryRow } from "@/ui/kit/rows/EntryRow";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";
import { BlockList, Gap, type Block } from "@/ui/lists/BlockList";
import { DepartmentName } from "@/ui/pickers/DepartmentName";
import { getMemberRows, getPeopleRows, toDepartmentRow, type PeopleRow } from "@/ui/pickers/rows";
import type { DepartmentPage } from "@/ui/pickers/useDepartment";

import { addMembers } from "./addMembers";

interface Props {
  page: DepartmentPage;
  /** Whether people can be edited. If so, the departments below cannot be opened. */
  editStatus?: boolean;
  /** Shown above the first block. */
  header?: ReactElement;
}

/** Lists the departments below a department, and its people. */
export function DepartmentContent({ page, editStatus = false, header }: Props) {
  const { department, children, members, manager, load } = page;
  const dispatch = useDispatch();
  const isAdmin = useSelector(isCurrentUserAdmin);
  const hrg = useSelector((state) => getStaffByUserId(state, department?.roles_map.Hrg ?? ""));

  const people = useMemo(() => getMemberRows(members, manager), [members, manager]);
  const blocks = useMemo((): Block<PeopleRow>[] => {
    if (!department) return [];
    const parentDepartment = { id: department.id, name: department.name };
    const createEntry: PeopleRow = {
      kind: "entry",
      key: "create",
      text: "添加子部门",
      icon: "dept",
      color: Colors.primary,
      action: () => showModal("CreateDepartment", { parentDepartment }),
    };
    const addEntry: PeopleRow = {
      kind: "entry",
      key: "add",
      text: "添加成员",
      icon: "add_member",
      color: Colors.warning,
      action: () => void dispatch(addMembers(department)),
    };
    const role = Departments.DEPARTMENT_MEMBER_ROLE_HRG;
    return [
      {
        title: children?.length ? "下级部门" : undefined,
        rows: [...(children ?? []).map(toDepartmentRow), ...(isAdmin ? [createEntry] : [])],
      },
      ...(hrg
        ? [{ title: "人事专员", rows: getPeopleRows([hrg]).map((row) => ({ ...row, key: "hrg", role })) }]
        : []),
      { title: "部门成员", rows: [...people, ...(isAdmin && !editStatus ? [addEntry] : [])] },
    ];
  }, [dispatch, department, children, people, hrg, isAdmin, editStatus]);

  const shared = useMemo(() => ({ editStatus }), [editStatus]);
  return (
    <BlockList
      blocks={blocks}
      row={Row}
      shared={shared}
      rowHeight={getHeight}
      header={
        <>
          {header}
          {!!department?.parent_id && !editStatus && <Gap />}
        </>
      }
      footer={
        people.length && !load.isPartial ? null : (
          <View style={styles.state}>
            <LoadState load={load} emptyText={department ? "成员" : "部门"} />
          </View>
        )
      }
    />
  );
}

const DEPARTMENT_HEIGHT = 68;
const PERSON_HEIGHT = 71;
const getHeight = ({ kind }: PeopleRow) => (kind === "person" ? PERSON_HEIGHT : DEPARTMENT_HEIGHT);

interface RowProps {
  row: PeopleRow;
  isLast: boolean;
  editStatus: boolean;
}

const Row = memo(function Row({ row, isLast, editStatus }: RowProps) {
  if (row.kind === "entry")
    return (
      <EntryRow
        text={row.text}
        icon={row.icon}
        color={row.color}
        onPress={row.action}
        height={DEPARTMENT_HEIGHT}
        drawBottomBorder={!isLast}
      />
    );
  if (row.kind === "department")
    return <DepartmentLine department={row.department} isLast={isLast} canOpen={!editStatus} />;
  return row.kind === "person" ? <PersonLine row={row} isLast={isLast} editStatus={editStatus} /> : null;
});

interface DepartmentLineProps {
  department: DepartmentView;
  isLast: boolean;
  canOpen: boolean;
}

function DepartmentLine({ department, isLast, canOpen }: DepartmentLineProps) {
  const { id } = department;
  const open = useGuardedPress(() => goToAssignScreen("Department", { departmentId: id }));
  return (
    <SelectableRow
      description={<DepartmentName department={department} />}
      renderDefaultIcon={canOpen}
      holdLineAction={canOpen ? open : undefined}
      height={DEPARTMENT_HEIGHT}
      drawBottomBorder={!isLast}
      containerStyle={styles.row}
    />
  );
}

function PersonLine({ row, isLast, editStatus }: RowProps & { row: Extract<PeopleRow, { kind: "person" }> }) {
  const { staff, role } = row;
  const userId = staff.user_id;
  const open = useGuardedPress(() => showModal("StaffProfile", { userId }));
  const edit = useGuardedPress(() => showModal("EditProfile", { userId }));
  return (
    <SelectableRow
      avatar={<StaffIcon size={42} avatar={staff.avatar} role={role} />}
      description={<StaffNameCell staff={staff} />}
      beside={
        editStatus && (
          <Pressable accessibilityRole="button" accessibilityLabel="编辑资料" onPress={edit} hitSlop={10}>
            <IconFont name="edit" size={24} color={Colors.inactive} />
          </Pressable>
        )
      }
      holdLineAction={open}
      drawBottomBorder={!isLast}
      containerStyle={styles.row}
    />
  );
}

const styles = StyleSheet.create({
  row: { paddingLeft: 16 },
  state: { height: 240 },
});
