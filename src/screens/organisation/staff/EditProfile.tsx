import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet } from "react-native";

import { loadStaffDepartmentFullPaths } from "@/actions/organisation/departments";
import {
  getDefaultAvatar,
  loadStaffViewsIfNeed,
  modifySingleStaff,
  updateCurrentStaffAvatar,
} from "@/actions/organisation/staffs";
import type { StaffBody } from "@/client/routes/organisation";
import { formatTime } from "@/common/dates";
import {
  isValidDuty,
  isValidEmail,
  isValidLandline,
  isValidNickname,
  isValidStaffName,
} from "@/common/validators";
import { Colors } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { transparentModalOptions, showModal, showOperateResult } from "@/navigation/helpers";
import { leave, makeSameScreenCheck, type ScreenProps } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { useDispatch, useSelector } from "@/store/hooks";
import { isCurrentUserAdmin } from "@/store/roles/selectors";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { getCurrentUserId } from "@/store/users/selectors";
import { OutlineButton } from "@/ui/kit/buttons/OutlineButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { alertError } from "@/ui/kit/dialogs/alerts";
import { askOption } from "@/ui/kit/dialogs/askOption";
import { askDate } from "@/ui/kit/forms/askDate";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { Page } from "@/ui/kit/pages/Page";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { useStaffDepartments } from "@/ui/kit/people/useStaffDepartments";
import { ItemType } from "@/ui/kit/rows/SettingListItem";
import { askPicture } from "@/ui/media/askPicture";
import { chooseDepartments } from "@/ui/pickers/choose";

import { ContactAdminTip } from "../ContactAdminTip";
import { ValueRow } from "../ValueRow";
import { makeCustomChanges } from "./customChanges";
import { CustomFieldRow } from "./CustomFieldRow";
import { fieldErrorTexts } from "./fieldErrorTexts";
import { useCustomFields } from "./useCustomFields";

const profileErrorTexts = {
  ...fieldErrorTexts,
  invalid_authority: "你没有修改成员的权限",
  invalid_name: fieldErrorTexts.invalid_username,
};

const departmentErrorTexts: Record<string, string | undefined> = {
  invalid_name: "非法的名字",
  invalid_no: "非法的工号",
  invalid_nickname: "非法的花名",
  invalid_sex: "非法的性别",
  invalid_email: "非法的邮箱",
  invalid_duty: "非法的职务",
  invalid_field: "非法的字段",
};

interface TextRow {
  label: string;
  key: "username" | "nickname" | "email" | "land_line" | "no" | "duty";
  isValid?: (text: string) => boolean;
  maxLength?: number;
}

const contactRows: TextRow[] = [
  { label: "邮箱", key: "email", isValid: isValidEmail },
  { label: "座机", key: "land_line", isValid: isValidLandline, maxLength: 16 },
];
const nameRows: TextRow[] = [
  { label: "姓名", key: "username", isValid: isValidStaffName },
  { label: "花名", key: "nickname", isValid: isValidNickname },
];

/** A company can be older than the default earliest date of the date picker. */
const MIN_JOIN_DATE = new Date(1970, 0, 1);

const sexes = [
  { key: "Male", value: "男" },
  { key: "Female", value: "女" },
] as const;

interface Props {
  userId: Id;
  /** With `handleOperateAvatar`, the menu of the avatar opens together with the screen. */
  additionalOperates?: { handleOperateAvatar?: unknown };
}

/** Changes the record of a member, one field at a time. */
export default function EditProfile({ componentId, userId, additionalOperates }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const staff = useSelector((state) => getStaffByUserId(state, userId));
  const isMenuPending = useRef(!!additionalOperates?.handleOperateAvatar);
  const consumePendingMenu = () => {
    const wasPending = isMenuPending.current;
    isMenuPending.current = false;
    return wasPending;
  };
  return (
    <Page title="修改成员信息">
      <Loaded
        value={staff?.delete_at ? undefined : staff}
        load={() => dispatch(loadStaffViewsIfNeed([userId]))}
        reloadKey={userId}
        emptyText="成员"
      >
        {(staff) => (
          <Fields staff={staff} consumePendingMenu={consumePendingMenu} close={() => leave(componentId)} />
        )}
      </Loaded>
    </Page>
  );
}

interface FieldsProps {
  staff: StaffView;
  /** Returns whether to open the menu of the avatar now. This is true at most once per screen. */
  consumePendingMenu: () => boolean;
  close: () => void;
}

function Fields({ staff, consumePendingMenu, close }: FieldsProps) {
  const dispatch = useDispatch();
  const isSelf = useSelector(getCurrentUserId) === staff.user_id;
  const isAdmin = useSelector(isCurrentUserAdmin);
  // The user can lose the administrator role while the screen is open.
  const canEdit = isSelf || isAdmin;
  const departments = useStaffDepartments(staff.user_id);
  const customFields = useCustomFields();

  /** Shows the result, even if the user has left the screen in the meantime. */
  const change = async (
    changes: Partial<StaffBody>,
    texts: typeof fieldErrorTexts = profileErrorTexts,
    defaultText = "修改失败",
  ) => {
    const { error } = await dispatch(modifySingleStaff(changes, staff.id));
    if (!error) void showOperateResult(true, "修改成功");
    else if (!error.isOutdated) alert(texts[error.server_error_id ?? ""] ?? defaultText);
    return !error;
  };
  const edit = useGuardedPress((ask: () => Promise<unknown>) => ask());

  const renderTextRow = ({ label, key, isValid, maxLength }: TextRow, editable = canEdit) => {
    const value = key === "username" ? staff.name : staff[key];
    // Keyboards add a space after a suggested word.
    const check = (text: string) =>
      !isValid || isValid(text.trim()) ? "" : fieldErrorTexts[`invalid_${key}`]!;
    const ask = () =>
      askFor("EditItemScreen", { title: label, value, check, maxLength }, (text) =>
        change({ [key]: text.trim() }),
      );
    return (
      <ValueRow
        key={key}
        label={label}
        itemValue={value}
        itemAction={editable ? () => edit(ask) : undefined}
      />
    );
  };
  const askSex = () =>
    askFor("ChooseItemScreen", { title: "性别", selectList: sexes, currentKey: staff.sex }, ({ key }) =>
      change({ sex: key as StaffView["sex"] }),
    );
  const askJoinDate = async () => {
    const defaultValue = staff.join_at ? new Date(staff.join_at) : undefined;
    const date = await askDate({ defaultValue, minDate: MIN_JOIN_DATE });
    if (date) await change({ join_at: +date });
  };
  const askDepartments = async () => {
    // The choice replaces all departments of the member, so all of them must be selected at first.
    const isHere = makeSameScreenCheck();
    const { data, error } = await dispatch(loadStaffDepartmentFullPaths(staff.user_id));
    if (!isHere()) return;
    if (error) return alert("系统繁忙，请稍后再试");
    return dispatch(
      chooseDepartments({
        mode: "multi",
        start: data.department_ids.flatMap((id) => data.departments[id] ?? []),
        accept: (chosen) =>
          change(
            { departments: chosen.map(({ id }) => ({ department_id: id, role: "Member" })) },
            departmentErrorTexts,
            "系统繁忙，请稍后再试",
          ),
      }),
    );
  };
  const dismiss = useGuardedPress(async () => {
    if (await askFor("DismissStaff", { userIds: [staff.user_id] })) close();
  });

  const openAvatar = useAvatarMenu(staff, isSelf, consumePendingMenu);
  const changeCustomValue = useCustomChanges(staff);

  return (
    <FormScrollView contentContainerStyle={styles.page}>
      <ValueRow
        label="头像"
        itemType={ItemType.Element}
        itemValue={<StaffIcon size={28} avatar={staff.avatar} />}
        itemAction={openAvatar}
      />
      {nameRows.map((row) => renderTextRow(row))}
      <ValueRow
        label="性别"
        itemValue={staff.sex === "Male" ? "男" : "女"}
        itemAction={canEdit ? () => edit(askSex) : undefined}
      />
      {contactRows.map((row) => renderTextRow(row))}
      {renderTextRow({ label: "工号", key: "no" }, isAdmin)}
      <ValueRow
        label="入职时间"
        itemValue={staff.join_at ? formatTime(staff.join_at) : ""}
        itemAction={isAdmin ? () => edit(askJoinDate) : undefined}
      />
      <ValueRow
        label="部门"
        itemValue={departments.flatMap(({ name }) => name || []).join("、")}
        itemAction={isAdmin ? () => edit(askDepartments) : undefined}
      />
      {renderTextRow({ label: "职务", key: "duty", isValid: isValidDuty }, isAdmin)}
      {staff.props &&
        customFields.map((field) => (
          <CustomFieldRow
            key={field.id}
            field={field}
            value={staff.props[field.id]}
            onChange={(value) => changeCustomValue(field.id, value)}
            disabled={!isAdmin}
          />
        ))}
      <ValueRow
        label="手机号码"
        itemValue={staff.phone}
        // `ModifyPhone` changes the number of the signed-in user.
        itemAction={isSelf ? () => showModal("ModifyPhone") : undefined}
      />
      {isSelf && <ValueRow label="密码设置" itemAction={() => showModal("PasswordSetting")} />}
      {isAdmin ? (
        <OutlineButton text="离职员工" color={Colors.danger} style={styles.end} onPress={dismiss} />
      ) : (
        <ContactAdminTip tipStyle={styles.end} />
      )}
    </FormScrollView>
  );
}

/** Returns a callback that opens the menu of the avatar. The avatars of other members can only be viewed. */
function useAvatarMenu({ avatar, id }: StaffView, isSelf: boolean, consumePendingMenu: () => boolean) {
  const dispatch = useDispatch();

  const viewAvatar = () => showModal("UploadImage", { avatar });
  const replaceAvatar = async () => {
    const picture = await dispatch(askPicture({ ofPerson: true }));
    const { error } = picture ? await dispatch(updateCurrentStaffAvatar(picture.id)) : {};
    if (error && !error.isOutdated) alert("头像上传失败，请重新选择头像");
  };
  const restoreAvatar = async () => {
    const isHere = makeSameScreenCheck();
    const { data, error } = await dispatch(getDefaultAvatar(id));
    if (!isHere()) return;
    if (error) return alertError(error.server_error_id);
    await askFor(
      "RestoreAvatar",
      { avatar: data },
      async (picture) => {
        const { error } = await dispatch(updateCurrentStaffAvatar(picture.id, false));
        if (error) alertError(error.server_error_id);
        return !error;
      },
      transparentModalOptions,
    );
  };
  const open = useGuardedPress(async () => {
    const action = await askOption({
      查看头像: viewAvatar,
      ...(isSelf && { 修改头像: replaceAvatar, 恢复默认头像: restoreAvatar }),
    });
    void action?.();
  });

  const openOnMount = useEffectEvent(() => {
    if (consumePendingMenu()) open();
  });
  useEffect(() => openOnMount(), []);
  return open;
}

function useCustomChanges({ id, props }: StaffView) {
  const dispatch = useDispatch();
  const [changes] = useState(() =>
    makeCustomChanges(async (values) => !(await dispatch(modifySingleStaff({ props: values }, id))).error),
  );
  useEffect(() => changes.receive(props ?? {}), [changes, props]);
  return changes.change;
}

const styles = StyleSheet.create({
  page: { paddingTop: 8, paddingLeft: 16, paddingBottom: 32 },
  end: { marginTop: 32, marginRight: 16 },
});
