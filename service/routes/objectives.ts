/** Yearly objectives. */
import type { Id } from "../../src/records/common";
import type { ObjectiveInfo } from "../../src/records/objectives";
import { assertStaff, parentsOf, sees } from "../core/access";
import { createChannel } from "./messaging/channels";
import { data, newId, tick } from "../core/data";
import { route } from "../core/http";

type NewObjective = Partial<ObjectiveInfo> &
  Pick<ObjectiveInfo, "name" | "enterprise_id" | "creator_id" | "begin_at" | "end_at">;

export function createObjective(values: NewObjective, parentIds: Id[] = []): ObjectiveInfo {
  const now = tick();
  const objective: ObjectiveInfo = {
    id: newId(),
    purpose: "",
    plan_amount: 0,
    finished_amount: 0,
    aggregate: false,
    leaf: true,
    children_num: 0,
    admin_ids: [],
    participant_ids: [],
    create_at: now,
    update_at: now,
    ...values,
  };
  data.objectives.set(objective.id, objective);
  for (const parent of parentIds)
    data.children.set(parent, [...(data.children.get(parent) ?? []), objective.id]);
  const { id, enterprise_id, name, admin_ids, participant_ids } = objective;
  const member_ids = [...new Set([...admin_ids, ...participant_ids])];
  createChannel({ id, enterprise_id, type: "Objective", name, member_ids });
  return objective;
}

export function objectiveTree(objective: ObjectiveInfo): ObjectiveInfo {
  const children = (data.children.get(objective.id) ?? []).flatMap((id) => {
    const child = data.objectives.get(id);
    return child ? [objectiveTree(child)] : [];
  });
  const leaf = !children.length;
  return {
    ...objective,
    leaf,
    children_num: children.length,
    children,
    objective_plans: [],
    objective_tasks: [],
  };
}

/** The objectives without a parent that the user sees. */
function rootsFor(enterpriseId: Id, userId: Id): ObjectiveInfo[] {
  return [...data.objectives.values()].filter(
    (o) =>
      o.enterprise_id === enterpriseId &&
      sees(userId, o.id) &&
      !parentsOf(o.id).some((id) => sees(userId, id)),
  );
}

route("GET /enterprises/:e/objectives/exist", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return { existed: rootsFor(params.e, userId).length > 0 };
});

route("GET /enterprises/:e/objectives/tree/:from/:to", ({ userId, params: { e, from, to } }) => {
  assertStaff(e, userId);
  return rootsFor(e, userId)
    .filter((o) => o.begin_at >= Number(from) && o.begin_at <= Number(to))
    .map(objectiveTree);
});

route("POST /enterprises/:e/objectives/list", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  return body<Id[]>().flatMap((id) => {
    const objective = data.objectives.get(id);
    if (!objective) return [];
    const { children: _, ...record } = objectiveTree(objective);
    return sees(userId, id) ? record : { id, no_view_auth: true };
  });
});
