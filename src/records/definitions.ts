import type { Id, Ms } from "./common";

export type DataMetaModule = "Tasks" | "Projects" | "Staffs";
export type DataFieldType =
  | "Text"
  | "Number"
  | "Select"
  | "MultiSelect"
  | "Files"
  | "Calc"
  | "Date"
  | "DateRange"
  | "Avatar"
  | "Status"
  | "Staff"
  | "Bool";
export type DataFieldFormType = DataFieldType | "LongText" | "Radio";
export type FieldValueRuleType = "required" | "min" | "max" | "minLength" | "maxLength" | "regular";
export type AccessRuleType = "MemberRole" | "Staff" | "Department" | "Role";

export interface DataMeta {
  // The definitions of "Task" and "Project" are required: without them, tasks disappear from all lists.
  type: string; // the key: "Task", "Project", "Staff" or a type that the enterprise has added
  module: DataMetaModule;
  application: "Collaboration" | "Organization"; // "Organization" for the type "Staff"
  name: string;
  icon: string; // name of a glyph in the icon font of task types
  fields: DataField[];
  access_rules: AccessRule[];
  create_at: Ms;
  delete_at?: Ms;
  enterprise_id: Id;
}
export interface DataField {
  id: string; // for a built-in field, the name of the record's property
  name: string;
  type: DataFieldType;
  form_type: DataFieldFormType;
  primary?: boolean;
  systemic?: boolean;
  basic?: boolean; // a field that is neither systemic nor basic is custom: its value is in props[id]
  disabled?: boolean;
  disabled_modifiable?: boolean;
  deletable?: boolean;
  access_rules_modifiable?: boolean;
  value_rules: {
    type: FieldValueRuleType;
    value: unknown;
    modifiable: boolean;
  }[];
  props: {
    member_role?: string; // for Staff fields: "Creator", "Admin", "Participant" or a custom role
    multiple?: boolean;
    multiple_modifiable?: boolean;
    messagable?: boolean;
    colorful?: boolean;
    options?: FieldOption[];
    default_value?: unknown;
    format?: string;
    precision?: number;
    unit?: string;
  };
  access_rules: AccessRule[];
}
export interface FieldOption {
  value: string | number;
  label: string;
  color?: string;
  icon?: string;
  children?: FieldOption[];
}
export interface AccessRule {
  type: AccessRuleType;
  allowed_ids: string[];
  write?: boolean;
  delete?: boolean;
}
