import type { DataField, DataMeta } from "@/records/definitions";
import { getFieldsMap, isBasicField, isCustomField } from "@/ui/kit/forms/dataFields";

const firstIds = [
  "name",
  "status_ex",
  "progress",
  "admin_ids",
  "participant_ids",
  "priority",
  "begin_at",
  "end_at",
  "purpose",
];
const goalIds = ["goal", "goal_value"];

/** Returns the fields of a task in the order of its detail page: the basic fields, then those the company has added. */
export function getTaskFieldGroups(dataMeta: DataMeta | undefined): {
  basic: DataField[];
  custom: DataField[];
} {
  const fields = getFieldsMap(dataMeta);
  const pick = (ids: string[]) => ids.flatMap((id) => fields.get(id) ?? []);
  const others = [...fields.values()].filter(({ id }) => !firstIds.includes(id) && !goalIds.includes(id));
  return {
    basic: [...pick(firstIds), ...others.filter(isBasicField)],
    custom: [...pick(goalIds), ...others.filter(isCustomField)],
  };
}
