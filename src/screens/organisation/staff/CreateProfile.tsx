import { useRef } from "react";
import { type ScrollViewInstance, StyleSheet } from "react-native";

import { areInvited } from "@/actions/organisation/invites";
import { createSingleStaff } from "@/actions/organisation/staffs";
import type { StaffBody } from "@/client/routes/organisation";
import {
  isValidEmail,
  isValidLandline,
  isValidPhone,
  isValidStaffName,
  normalizeMobileNumber,
} from "@/common/validators";
import { Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { leave, type ScreenProps } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";
import type { Image, StaffView } from "@/records/organisation";
import { useDispatch } from "@/store/hooks";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { DateSetting } from "@/ui/kit/forms/DateSetting";
import { OptionSetting } from "@/ui/kit/forms/OptionSetting";
import { RadioSetting } from "@/ui/kit/forms/RadioSetting";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { useForm } from "@/ui/kit/forms/useForm";
import { Page } from "@/ui/kit/pages/Page";
import { askPicture } from "@/ui/media/askPicture";
import { chooseDepartments, type DepartmentChoice } from "@/ui/pickers/choose";

import { fieldErrorTexts, inviteErrorTexts } from "./fieldErrorTexts";

interface Values {
  username: string;
  nickname: string;
  sex: StaffView["sex"] | "";
  phone: string;
  email: string;
  landLine: string;
  no: string;
  duty: string;
  avatar: Image | null;
  joinAt: Date | null;
  departments: DepartmentChoice[];
}

const empty: Values = {
  username: "",
  nickname: "",
  sex: "",
  phone: "",
  email: "",
  landLine: "",
  no: "",
  duty: "",
  avatar: null,
  joinAt: null,
  departments: [],
};

const sexes = [
  { value: "Male", text: "男" },
  { value: "Female", text: "女" },
] as const;

/** Makes a check for a field that may be empty. */
const optional = (isValid: (text: string) => boolean, message: string) => (text: string) =>
  !text || isValid(text) ? "" : message;

const checks = {
  username: (text: string) => (!text ? "请输入姓名" : isValidStaffName(text) ? "" : "姓名不能少于2个字"),
  nickname: optional(isValidStaffName, "花名不能少于两个字"),
  sex: (sex: string) => (sex ? "" : "请选择性别"),
  phone: (text: string) => (!text ? "请输入联系方式" : isValidPhone(text) ? "" : "请输入正确联系方式"),
  // Keyboards add a space after a suggested word.
  email: optional((text) => isValidEmail(text.trim()), "请输入正确邮箱"),
  landLine: optional(isValidLandline, "请输入正确座机"),
};
const requiredFields: (keyof Values)[] = ["username", "sex", "phone"];

const profileErrorTexts: typeof fieldErrorTexts = {
  ...fieldErrorTexts,
  ...inviteErrorTexts,
  invalid_enterprise_id: "创建失败",
};
const DEFAULT_ERROR = "员工添加失败";

/** Empty fields are not sent. */
const toBody = (values: Values): StaffBody => ({
  username: values.username,
  sex: values.sex as StaffView["sex"],
  avatar_id: values.avatar?.id,
  nickname: values.nickname || undefined,
  phone: values.phone || undefined,
  land_line: values.landLine || undefined,
  email: values.email.trim() || undefined,
  join_at: values.joinAt ? +values.joinAt : undefined,
  departments: values.departments.length
    ? values.departments.map(({ id }) => ({ department_id: id, role: "Member" }))
    : undefined,
  duty: values.duty || undefined,
  no: values.no || undefined,
});

interface Props {
  /** The department that is selected at first. */
  parentDepartment?: Partial<DepartmentChoice>;
}

/** Invites a person, with all the data for the person's record. */
export default function CreateProfile({ componentId, parentDepartment = {} }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const { id, name = "" } = parentDepartment;
  const initialValues = id ? { ...empty, departments: [{ id, name }] } : empty;
  const scrollView = useRef<ScrollViewInstance>(null);
  const form = useForm<Values>(initialValues, checks, requiredFields, scrollView);
  const { avatar, departments } = form.values;

  const chooseAvatar = useGuardedPress(async () => {
    const picture = await dispatch(askPicture());
    if (picture) form.change("avatar", picture);
  });
  const choose = useGuardedPress(async () => {
    const chosen = await dispatch(chooseDepartments({ mode: "multi", start: departments }));
    if (chosen) form.change("departments", chosen);
  });
  const send = useGuardedPress(() =>
    form.submit(async (values) => {
      const { data, error } = await dispatch(createSingleStaff(toBody(values)));
      if (error && !(await dispatch(areInvited([values.phone], error))))
        return alert(profileErrorTexts[error.server_error_id ?? ""] ?? DEFAULT_ERROR);
      if (data?.fails) return alert(DEFAULT_ERROR);
      alert("邀请已发送成功，请等待对方加入");
      leave(componentId);
    }),
  );

  return (
    <Page
      title="添加成员"
      leaveQuestion={form.leaveQuestion}
      right={<ClickableText text="发送邀请" clickable processing={form.isSending} pressFunc={send} />}
    >
      <FormScrollView ref={scrollView} bounces={false} contentContainerStyle={styles.form}>
        <Text style={styles.hint}>请填写成员以下信息</Text>
        <TextSetting
          label="姓名"
          placeholder="请填写姓名（必填）"
          maxLength={32}
          {...form.field("username")}
        />
        <TextSetting
          label="花名"
          optional
          placeholder="请填写花名"
          maxLength={32}
          {...form.field("nickname")}
        />
        <RadioSetting label="性别" options={sexes} {...form.field("sex")} />
        <TextSetting
          label="手机号码"
          placeholder="请填写手机号码（必填）"
          {...form.field("phone")}
          // Cut here instead of with `maxLength`, because a pasted number is too long until its spaces are removed.
          onChange={(_, text) => form.change("phone", normalizeMobileNumber(text).slice(0, 11))}
        />
        <TextSetting label="邮箱" optional placeholder="请填写工作邮箱" {...form.field("email")} />
        <TextSetting
          label="座机"
          optional
          placeholder="请填写工作电话"
          maxLength={20}
          {...form.field("landLine")}
        />
        <TextSetting
          label="工号"
          optional
          placeholder="请填写1-8个字母/数字的组合"
          maxLength={8}
          {...form.field("no")}
        />
        <TextSetting
          label="职务"
          optional
          placeholder="请填写公司职务"
          maxLength={8}
          {...form.field("duty")}
        />
        <OptionSetting
          label="头像"
          optional
          optionTypes="image"
          value={{ small: avatar?.small }}
          optionAction={chooseAvatar}
        />
        <DateSetting label="入职时间" optional placeholder="请选择入职时间" {...form.field("joinAt")} />
        <OptionSetting
          label="公司部门"
          optional
          value={{ value: departments.map((department) => department.name).join("，") }}
          placeholder="请选择公司部门"
          optionAction={choose}
        />
      </FormScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  form: { paddingBottom: 32 },
  hint: { ...Type.title, fontSize: 22, lineHeight: 30, marginHorizontal: 16, marginTop: 12 },
});
