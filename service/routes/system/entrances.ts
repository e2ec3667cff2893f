/** The entrances and saved filters in the collaboration tab. */
import type { Id } from "../../../src/records/common";
import type { FilterCondition } from "../../../src/records/filters";
import type { CollaborationEntrance, SavedFilter } from "../../../src/records/tasks";
import { assertStaff } from "../../core/access";
import { data, memberKey, newId } from "../../core/data";
import { route } from "../../core/http";

const and = (...conditions: FilterCondition[]): FilterCondition => ({ type: "And", conditions });
const untilToday = (field: string): FilterCondition => ({ field, operator: "LTE", value: "TODAY" });
const unfinished: FilterCondition = { field: "status", operator: "NEQ", value: "Finished" };

const defaultEntrances: [id: string, name: string, conditions: FilterCondition][] = [
  // `end_at` counts, too, because many tasks have no `begin_at`.
  [
    "today_todo",
    "今日待办",
    and(unfinished, { type: "Or", conditions: [untilToday("begin_at"), untilToday("end_at")] }),
  ],
  ["running", "进行中", and({ field: "status", operator: "EQ", value: "InProgress" })],
  ["overdue", "已逾期", and(unfinished, { field: "end_at", operator: "LT", value: "TODAY" })],
  ["not_planned", "未安排", and(unfinished, { field: "end_at", operator: "IsNull" })],
];

interface Menu {
  entrances: CollaborationEntrance[];
  filters: SavedFilter[];
}

export function saveFilter(
  menu: Menu,
  values: Pick<SavedFilter, "enterprise_id" | "user_id" | "name" | "type" | "conditions">,
) {
  const now = Date.now();
  const filter = { id: newId(), createAt: now, create_at: now, ...values };
  menu.filters.push(filter);
  return filter;
}

/** The person's own entrances and filters; everybody starts with the same ones. */
export function menuFor(enterprise_id: Id, user_id: Id): Menu {
  const key = memberKey(enterprise_id, user_id);
  const existing = data.menus.get(key);
  if (existing) return existing;

  const newMenu: Menu = { entrances: [], filters: [] };
  data.menus.set(key, newMenu);
  const now = Date.now();
  const common = { enterprise_id, user_id, enable: true, order: null, create_at: now, update_at: now };
  for (const [id, name, conditions] of defaultEntrances) {
    const filter = saveFilter(newMenu, { enterprise_id, user_id, name, type: "Entrance", conditions });
    newMenu.entrances.push({ ...common, id, name, data_meta_type: "", filter_id: filter.id });
  }
  for (const { module, type, enterprise_id: owner, delete_at } of data.metas) {
    if (owner !== enterprise_id || module === "Staffs" || delete_at) continue;
    newMenu.entrances.push({
      ...common,
      id: "",
      name: "",
      type: module,
      data_meta_type: type,
      filter_id: "",
    });
  }
  return newMenu;
}

route("GET /enterprises/:e/entrances/collaboration", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return menuFor(params.e, userId).entrances;
});

route("GET /enterprises/:e/filters", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return menuFor(params.e, userId).filters;
});
