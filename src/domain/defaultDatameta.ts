import type { DataField } from "@/records/definitions";

type Rule = DataField["value_rules"][number];

const rule = (type: Rule["type"], value?: unknown, modifiable = true): Rule => ({ type, value, modifiable });
const optional = () => [rule("required", false)];

const makeField = (
  id: string,
  name: string,
  type: DataField["type"],
  overrides: Partial<DataField> = {},
): DataField => ({
  id,
  name,
  type,
  form_type: type,
  value_rules: [],
  props: {},
  access_rules: [],
  ...overrides,
});

const staff = (
  member_role: string,
  multiple: boolean,
  multiple_modifiable: boolean,
  messagable: boolean,
) => ({
  props: { member_role, multiple, multiple_modifiable, messagable },
});
const minutes = () => ({ props: { format: "YYYY-MM-DD HH:mm" } });
const basic = { basic: true, access_rules_modifiable: true };
const date = () => ({ ...basic, disabled: false, value_rules: optional(), ...minutes() });
const number = { deletable: true, disabled: false, props: { precision: 3 } };

/** The fields that the app defines itself, for use where no definition from the service is available. */
export const defaultDatameta = {
  id: (name = "ID") => makeField("id", name, "Text", { primary: true, systemic: true }),
  creatorId: () =>
    makeField("creator_id", "创建人", "Staff", { systemic: true, ...staff("Creator", false, false, false) }),
  createAt: (name = "创建时间") => makeField("create_at", name, "Date", { ...date(), systemic: true }),
  participantIds: () =>
    makeField("participant_ids", "参与人", "Staff", {
      basic: true,
      value_rules: optional(),
      ...staff("Participant", true, false, true),
    }),
  adminIds: (required = false) =>
    makeField("admin_ids", "责任人", "Staff", {
      ...basic,
      value_rules: [rule("required", required)],
      ...staff("Admin", false, true, true),
    }),
  beginAt: () => makeField("begin_at", "起始时间", "Date", date()),
  endAt: () => makeField("end_at", "截止时间", "Date", date()),
  finishAt: (name = "完成时间") => makeField("finish_at", name, "Date", { ...date(), systemic: true }),
  priority: () =>
    makeField("priority", "优先级", "Select", {
      ...basic,
      disabled: false,
      value_rules: [rule("required")],
      props: {
        options: [
          { value: 4, label: "紧急", color: "#FF4D4F" },
          { value: 3, label: "高", color: "#FA8C16" },
          { value: 2, label: "中", color: "#1677FF" },
          { value: 1, label: "低", color: "#999999" },
        ],
        default_value: 2,
      },
    }),
  status: () =>
    makeField("status", "状态", "Status", { systemic: true, ...staff("Creator", false, false, false) }),
  name: (name = "名称") =>
    makeField("name", name, "Text", {
      ...basic,
      value_rules: [rule("required", true, false), rule("minLength", 1), rule("maxLength", 64)],
    }),
  staff: (id = "staff", name = "人员") =>
    makeField(id, name, "Staff", { ...basic, disabled: false, value_rules: optional() }),
  purpose: (name = "描述") =>
    makeField("purpose", name, "Text", {
      ...basic,
      form_type: "LongText",
      disabled: false,
      disabled_modifiable: true,
      value_rules: [rule("required", false), rule("maxLength", 1200)],
    }),
  goal: () => makeField("goal", "目标值", "Number", number),
  goalValue: () => makeField("goal_value", "当前值", "Number", number),
  type: () => makeField("type", "类型", "Select", { deletable: false, disabled: false, systemic: true }),
};
