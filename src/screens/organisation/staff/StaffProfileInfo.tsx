import { StyleSheet, View } from "react-native";

import { formatTime } from "@/common/dates";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { getDepartmentFullName } from "@/domain/departmentTree";
import { showModal, showModalOverCurrentContext } from "@/navigation/helpers";
import { canSaveContacts } from "@/platform/contacts";
import { Text } from "@/platform/text";
import type { DepartmentView, StaffView } from "@/records/organisation";
import { getAllDepartments, getDepartmentPath, getMainDepartmentId } from "@/store/departments/selectors";
import { useSelector } from "@/store/hooks";
import { getCurrentUserId } from "@/store/users/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { copyAndShowResult } from "@/ui/kit/dialogs/copyAndShowResult";
import type { OptionItem } from "@/ui/kit/dialogs/OptionsModal";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { callPhone, saveContact, sendEmail } from "@/ui/kit/people/contactActions";
import { useStaffDepartments } from "@/ui/kit/people/useStaffDepartments";

import { ProfileFieldRow } from "../ProfileFieldRow";
import { getFieldTextValue } from "./staffFields";
import { useCustomFields } from "./useCustomFields";

/** Shows all data that the company has about a member. Empty fields are left out. */
export function StaffProfileInfo({ staff }: { staff: StaffView }) {
  const departments = useStaffDepartments(staff.user_id);
  const mainId = useSelector((state) => getMainDepartmentId(state, staff.user_id));
  const customFields = useCustomFields();
  const isSelf = useSelector(getCurrentUserId) === staff.user_id;
  const changePassword = useGuardedPress(() => showModal("PasswordSetting"));

  // Not `askOption`: Safari refuses to copy after a promise, but allows it in the timer that calls `action`.
  const showMenu = (items: OptionItem[]) => showModalOverCurrentContext("OptionsModal", { items });
  const askNumber = useGuardedPress((number: string) => {
    const save = () =>
      saveContact({
        displayName: staff.name,
        familyName: staff.name,
        phoneNumbers: [{ label: "mobile", number }],
      });
    showMenu([
      { text: "复制号码", action: () => void copyAndShowResult(number) },
      { text: "拨打号码", action: () => callPhone(number) },
      ...(canSaveContacts ? [{ text: "保存到手机通讯录", action: save }] : []),
    ]);
  });
  const askEmail = useGuardedPress((address: string) =>
    showMenu([
      { text: "复制邮箱", action: () => void copyAndShowResult(address) },
      { text: "发邮件", action: () => sendEmail(address) },
    ]),
  );

  const { phone, email, land_line, no, join_at, duty, props } = staff;
  return (
    <View style={styles.list}>
      <Row fieldName="手机号码" contentText={phone} contentClickAction={() => askNumber(phone)} />
      <Row fieldName="密码" contentText={isSelf ? "已设置，点击更换" : ""} clickAction={changePassword} />
      <Row fieldName="邮箱" contentText={email} contentClickAction={() => askEmail(email)} />
      <Row fieldName="座机" contentText={land_line} contentClickAction={() => askNumber(land_line)} />
      <Row fieldName="工号" contentText={no} />
      <Row fieldName="入职时间" contentText={join_at ? formatTime(join_at) : ""} />
      {departments.map((department, i) => (
        <DepartmentRow
          key={department.id}
          department={department}
          isMain={department.id === mainId}
          fieldName={i ? undefined : "部门"}
        />
      ))}
      <Row fieldName="职务" contentText={duty} />
      {customFields.map((field) => (
        <Row
          key={field.id}
          fieldName={field.name}
          contentText={getFieldTextValue(field, props?.[field.id])}
          contentAfter={field.form_type === "Number" && <Text style={styles.unit}>{field.props?.unit}</Text>}
        />
      ))}
    </View>
  );
}

/** A field of the profile. Values that can be called or written to are blue. */
function Row(props: Omit<Parameters<typeof ProfileFieldRow>[0], "extraContainerStyle">) {
  return (
    <ProfileFieldRow
      {...props}
      contentStyle={props.contentClickAction && styles.contact}
      extraContainerStyle={styles.row}
    />
  );
}

interface DepartmentProps {
  department: DepartmentView;
  isMain: boolean;
  fieldName?: string;
}

function DepartmentRow({ department: { id, name }, isMain, fieldName }: DepartmentProps) {
  const parentPath = useSelector((state) =>
    getDepartmentFullName(getDepartmentPath(getAllDepartments(state), id).slice(0, -1)),
  );
  const open = useGuardedPress(() => showModal("Department", { departmentId: id }));
  return (
    <Row
      fieldName={fieldName}
      contentText={name}
      contentAfter={isMain && <IconFont name="zhu" size={14} color={ElementColors.removal} />}
      contentBottom={
        !!parentPath && (
          <Text numberOfLines={1} ellipsizeMode="middle" style={styles.path}>
            {parentPath}
          </Text>
        )
      }
      clickAction={open}
    />
  );
}

const styles = StyleSheet.create({
  list: { marginTop: 24, gap: 22 },
  row: {
    paddingBottom: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
  contact: { color: ElementColors.contact },
  unit: Type.note,
  path: Type.small,
});
