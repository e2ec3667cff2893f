import { StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { askFor } from "@/navigation/askFor";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";
import { hasScreenKeyboard } from "@/platform/textEntry";
import type { StaffView } from "@/records/organisation";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { OptionSetting } from "@/ui/kit/forms/OptionSetting";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { useForm } from "@/ui/kit/forms/useForm";
import { Page } from "@/ui/kit/pages/Page";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { EntryRow } from "@/ui/kit/rows/EntryRow";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";
import { chooseDepartments, chooseStaff, type DepartmentChoice } from "@/ui/pickers/choose";

import { makeDepartment } from "./makeDepartment";

interface Props {
  /** The superior department that is selected at first. */
  parentDepartment?: DepartmentChoice;
  /** Hides the members in the form. */
  withoutAddAny?: boolean;
}

interface Values {
  name: string;
  manager?: StaffView;
  hrg?: StaffView;
  superior?: DepartmentChoice;
  members: StaffView[];
}

const checkName = (name: string) => {
  const { length } = name.trim();
  if (!length) return "请输入部门名称";
  return length < 2 || length > 32 ? "部门名称不能少于两个字" : "";
};
const checks = {
  name: checkName,
  superior: (superior?: DepartmentChoice) => (superior ? "" : "请选择上级部门"),
};

export default function CreateDepartment({
  parentDepartment,
  withoutAddAny = false,
  componentId,
}: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  const form = useForm<Values>({ name: "", superior: parentDepartment, members: [] }, checks, [
    "name",
    "superior",
  ]);
  const { superior } = form.values;
  // A chosen person can leave the company while the form is open, and the service would then refuse the department.
  const staffs = useSelector(getCurrentEnterpriseAllStaffs);
  const isPresent = (staff?: StaffView) => !!staff && !staffs[staff.user_id]?.delete_at;
  const manager = isPresent(form.values.manager) ? form.values.manager : undefined;
  const hrg = isPresent(form.values.hrg) ? form.values.hrg : undefined;
  const members = form.values.members.filter(isPresent);

  const choosePerson = (id: "manager" | "hrg", title: string) => async () => {
    const current = id === "manager" ? manager : hrg;
    const fixed = new Set(current && [current.user_id]);
    const people = await dispatch(chooseStaff({ mode: "single", title, fixed }));
    if (people?.[0]) form.change(id, people[0]);
  };
  const chooseSuperior = useGuardedPress(async () => {
    const departments = await dispatch(chooseDepartments({ mode: "single" }));
    if (departments?.[0]) form.change("superior", departments[0]);
  });
  const addMembers = async () => {
    const currentMembers = manager ? [...members, manager] : members;
    const selectedValue = new Set(currentMembers.map(({ user_id }) => user_id));
    const people = await askFor("AddMember", { parentDepartment, selectedValue });
    if (people) form.set("members", (previous) => [...previous, ...people]);
  };

  const save = useGuardedPress(() =>
    form.submit(async (values) => {
      const people = manager ? [...members, manager] : members;
      const isCreated = await dispatch(
        makeDepartment({
          enterprise_id: enterpriseId,
          name: values.name.trim(),
          parent_id: values.superior!.id,
          manager_id: manager?.user_id,
          hrg_id: hrg?.user_id,
          member_ids: people.map(({ user_id }) => user_id),
        }),
      );
      if (isCreated) await dismissSpecifiedModal(componentId);
    }),
  );

  return (
    <Page
      title="添加部门"
      backText="取消"
      right={
        <ClickableText text="保存" clickable={form.isReady} processing={form.isSending} pressFunc={save} />
      }
      leaveQuestion={{ title: "放弃添加部门吗?" }}
    >
      <FormScrollView contentContainerStyle={styles.page}>
        <TextSetting
          label="部门名称"
          autoFocus={!hasScreenKeyboard()}
          placeholder="请填写部门名称（必填）"
          maxLength={64}
          {...form.field("name")}
        />
        <OptionSetting
          label="部门主管"
          optional
          placeholder="请选择部门主管"
          value={{ value: getSingleName(manager) }}
          optionAction={useGuardedPress(choosePerson("manager", "选择主管"))}
        />
        <OptionSetting
          label="人事专员"
          optional
          value={{ value: getSingleName(hrg) }}
          optionAction={useGuardedPress(choosePerson("hrg", "选择人事专员"))}
        />
        <OptionSetting
          label="上级部门"
          placeholder="请选择上级部门"
          value={{ value: superior?.name }}
          optionAction={chooseSuperior}
        />
        {!withoutAddAny && (
          <>
            <Text style={styles.title}>部门成员</Text>
            {manager && !members.some(({ user_id }) => user_id === manager.user_id) && (
              <Member staff={manager} />
            )}
            {members.map((staff) => (
              <Member
                key={staff.user_id}
                staff={staff}
                remove={
                  staff.user_id === manager?.user_id
                    ? undefined
                    : () => form.set("members", (previous) => previous.filter((member) => member !== staff))
                }
              />
            ))}
            <EntryRow
              text="添加成员"
              icon="add_member"
              color={Colors.warning}
              onPress={addMembers}
              drawBottomBorder={false}
            />
          </>
        )}
      </FormScrollView>
    </Page>
  );
}

/** A row for a member. Without `remove`, the member is the manager, who cannot be removed. */
function Member({ staff, remove }: { staff: StaffView; remove?: () => void }) {
  return (
    <SelectableRow
      avatar={<StaffIcon size={48} avatar={staff.avatar} />}
      description={
        <Text numberOfLines={1} style={Type.row}>
          {getSingleName(staff)}
        </Text>
      }
      disabled={!remove}
      sternIcon={
        !remove && (
          <View>
            <Text style={Type.note}>部门主管不能移除</Text>
          </View>
        )
      }
      beside={
        remove && (
          <IconButton
            accessibilityLabel="移除"
            iconName="remove_members"
            iconSize={20}
            iconColor={Colors.hint}
            color="transparent"
            onPress={remove}
          />
        )
      }
      containerStyle={styles.member}
    />
  );
}

const styles = StyleSheet.create({
  page: { paddingBottom: 24 },
  title: { ...Type.body, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 4 },
  member: { paddingLeft: 16 },
});
