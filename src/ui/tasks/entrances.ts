import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import { getAllCollaborationEntranceByKey } from "@/store/entrances/selectors";
import type { RootState } from "@/store/types";

// The entrances that the first tab has in every company, besides the company's own. The `id` is the entrance's key.

export const DefaultQuickEntrances = [
  { id: "calendar", name: "日历" },
  { id: "watch", name: "我关注的" },
  { id: "report", name: "进展汇报" },
] as const;

export const DefaultCollaborationEntrances = [
  { id: "Projects-all", name: "全部项目" },
  { id: "Tasks-all", name: "全部任务" },
] as const;

export const DepartmentEntrances = [
  { id: "overview", name: "团队总览" },
  { id: "workHours", name: "人力视图" },
] as const;

export const TemplateEntrances = [{ id: "template", name: "模板库" }] as const;

const all = [
  ...DefaultQuickEntrances,
  ...DefaultCollaborationEntrances,
  ...DepartmentEntrances,
  ...TemplateEntrances,
];

export type DefaultEntranceKey = (typeof all)[number]["id"];

export const isDefaultEntranceKey = (key: string): key is DefaultEntranceKey =>
  all.some(({ id }) => id === key);

/** Returns the title of the entrance with the given key. */
export function getEntranceName(state: RootState, key: string) {
  const entrance = getAllCollaborationEntranceByKey(state, key);
  if (entrance?.id) return entrance.name;
  const dataMeta = entrance && getCollaborationDataMetaByKey(state, entrance.data_meta_type);
  return dataMeta?.name ?? all.find(({ id }) => id === key)?.name;
}
