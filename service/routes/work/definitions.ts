/** The field definitions that every enterprise has: tasks, projects, staff. */
import type { Id } from "../../../src/records/common";
import type { AccessRule, DataField, DataMeta, FieldOption } from "../../../src/records/definitions";

const members: AccessRule = {
  type: "MemberRole",
  allowed_ids: ["Creator", "Admin", "Participant"],
  write: true,
};
const responsible: AccessRule = { type: "MemberRole", allowed_ids: ["Creator", "Admin"], write: true };

type FieldType = DataField["type"];

export function field(id: string, name: string, type: FieldType, more: Partial<DataField> = {}): DataField {
  return { id, name, type, form_type: type, value_rules: [], props: {}, access_rules: [members], ...more };
}

export const required = { type: "required", value: true, modifiable: false } as const;

export const statusGroup = (value: string, label: string, children: [string, string][]): FieldOption => ({
  value,
  label,
  children: children.map(([name, color]) => ({ value: name, label: name, color })),
});

const statusOptions = [
  statusGroup("Init", "未开始", [["未开始", "#86909C"]]),
  statusGroup("InProgress", "进行中", [["进行中", "#3D7EFF"]]),
  statusGroup("Finished", "已完成", [["已完成", "#00B42A"]]),
];

const priorities: FieldOption[] = [
  { value: 4, label: "紧急", color: "#F53F3F" },
  { value: 3, label: "高", color: "#FF7D00" },
  { value: 2, label: "中", color: "#3D7EFF" },
  { value: 1, label: "低", color: "#86909C" },
];

/** The fields in the order of the form. The `custom` ones come before those that nobody can edit. */
export function workFields(statuses: FieldOption[] = statusOptions, custom: DataField[] = []): DataField[] {
  const basic = { basic: true };
  const systemic = { systemic: true, access_rules: [] };
  const staff = (member_role: string, multiple: boolean) => ({
    props: { member_role, multiple, messagable: true },
  });
  return [
    field("name", "名称", "Text", { ...basic, primary: true, value_rules: [required] }),
    field("type", "类型", "Select", basic),
    field("status_ex", "状态", "Status", { ...basic, props: { options: statuses, colorful: true } }),
    field("progress", "进度", "Number", {
      ...basic,
      value_rules: [
        { type: "min", value: 0, modifiable: false },
        { type: "max", value: 100, modifiable: false },
      ],
      props: { unit: "%", precision: 0 },
    }),
    field("admin_ids", "负责人", "Staff", { ...basic, ...staff("Admin", false) }),
    field("participant_ids", "参与人", "Staff", { ...basic, ...staff("Participant", true) }),
    field("priority", "优先级", "Select", {
      ...basic,
      props: { options: priorities, default_value: 2, colorful: true },
      access_rules: [responsible],
    }),
    field("begin_at", "开始时间", "Date", { ...basic, props: { format: "YYYY-MM-DD HH:mm" } }),
    field("end_at", "截止时间", "Date", { ...basic, props: { format: "YYYY-MM-DD HH:mm" } }),
    field("purpose", "描述", "Text", { ...basic, form_type: "LongText" }),
    field("goal", "目标值", "Number", { props: { precision: 3 } }),
    field("goal_value", "当前值", "Number", { props: { precision: 3 } }),
    ...custom,
    field("id", "编号", "Text", systemic),
    field("creator_id", "创建人", "Staff", { ...systemic, ...staff("Creator", false) }),
    field("create_at", "创建时间", "Date", systemic),
    field("finish_at", "完成时间", "Date", systemic),
  ];
}

export function workDefinition(
  enterprise_id: Id,
  values: Partial<DataMeta> & Pick<DataMeta, "type" | "name">,
): DataMeta {
  return {
    module: "Tasks",
    application: "Collaboration",
    icon: "renwu",
    fields: workFields(),
    access_rules: [{ type: "MemberRole", allowed_ids: ["Creator", "Admin"], delete: true }],
    create_at: Date.now(),
    enterprise_id,
    ...values,
  };
}

export function basicDefinitions(enterpriseId: Id): DataMeta[] {
  return [
    workDefinition(enterpriseId, { type: "Task", name: "任务" }),
    workDefinition(enterpriseId, { type: "Project", name: "项目", module: "Projects", icon: "xiangmu" }),
    staffDefinition(enterpriseId),
  ];
}

function staffDefinition(enterprise_id: Id, custom: DataField[] = []): DataMeta {
  const basic = {
    basic: true,
    access_rules: [{ type: "Role", allowed_ids: ["Admin"], write: true } as AccessRule],
  };
  return {
    type: "Staff",
    module: "Staffs",
    application: "Organization",
    name: "员工",
    icon: "",
    fields: [
      field("avatar", "头像", "Avatar", basic),
      field("username", "姓名", "Text", { ...basic, primary: true, value_rules: [required] }),
      field("nickname", "昵称", "Text", basic),
      field("sex", "性别", "Select", {
        ...basic,
        form_type: "Radio",
        props: {
          options: [
            { value: "Male", label: "男" },
            { value: "Female", label: "女" },
          ],
        },
      }),
      field("phone", "手机", "Text", { ...basic, value_rules: [required] }),
      field("email", "邮箱", "Text", basic),
      field("land_line", "座机", "Text", basic),
      field("no", "工号", "Text", basic),
      field("join_at", "入职时间", "Date", { ...basic, props: { format: "YYYY-MM-DD" } }),
      field("duty", "职务", "Text", basic),
      ...custom,
    ],
    access_rules: [],
    create_at: Date.now(),
    enterprise_id,
  };
}
