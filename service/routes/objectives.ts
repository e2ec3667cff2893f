/** Yearly objectives. Formulas are not computed: their values stay as they are in the demo data. */
import { z } from "zod";

import { moveIntoFirstMonth } from "../../src/domain/objectiveTrees";
import type { Id, Ms } from "../../src/records/common";
import type { ObjectiveExprRef, ObjectiveInfo, ObjectivePlan } from "../../src/records/objectives";
import { assertStaff, ownChannel, parentsOf, readableChannel, sees, viewers } from "../core/access";
import { data, isStaff, newId, personOf, placeBelow, tick } from "../core/data";
import { announceChannel, createChannel } from "./messaging/channels";
import { fail, route } from "../core/http";
import { emit } from "../core/hub";
import { addPost } from "../core/posts";
import { ids, time } from "../core/shapes";
import { withdrawSendings } from "./work/notices";

type NewObjective = Partial<ObjectiveInfo> &
  Pick<ObjectiveInfo, "name" | "enterprise_id" | "creator_id" | "begin_at" | "end_at">;

export function createObjective(
  values: NewObjective,
  parentIds: Id[] = [],
  previousId?: Id | null,
): ObjectiveInfo {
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
  for (const parent of parentIds) placeBelow(parent, objective.id, previousId);
  const { id, enterprise_id, name, admin_ids, participant_ids } = objective;
  const member_ids = [...new Set([...admin_ids, ...participant_ids])];
  createChannel({ id, enterprise_id, type: "Objective", name, member_ids });
  return objective;
}

const childrenOf = (id: Id) =>
  (data.children.get(id) ?? []).flatMap((child) => data.objectives.get(child) ?? []);

export function objectiveView(objective: ObjectiveInfo): ObjectiveInfo {
  const children_num = childrenOf(objective.id).length;
  return { ...objective, leaf: !children_num, children_num };
}

/** The tree is the same for everybody, because whoever sees an objective sees all below it. */
function objectiveTree(objective: ObjectiveInfo): ObjectiveInfo {
  return {
    ...objectiveView(objective),
    children: childrenOf(objective.id).map(objectiveTree),
    objective_plans: data.objectivePlans.get(objective.id) ?? [],
    objective_tasks: [],
  };
}

/** The paths to the objective's parents, each from the topmost objective that the user sees. */
export function parentPaths(userId: Id, id: Id): Id[][] {
  return parentsOf(id)
    .filter((parent) => sees(userId, parent))
    .flatMap((parent) => {
      const above = parentPaths(userId, parent);
      return above.length ? above.map((path) => [...path, parent]) : [[parent]];
    });
}

/** The objectives that the user sees without seeing a parent of them. */
function rootsFor(enterpriseId: Id, userId: Id): ObjectiveInfo[] {
  return [...data.objectives.values()].filter(
    (o) =>
      o.enterprise_id === enterpriseId &&
      sees(userId, o.id) &&
      !parentsOf(o.id).some((id) => sees(userId, id)),
  );
}

function readableObjective(userId: Id, id: Id): ObjectiveInfo {
  readableChannel(userId, id);
  return data.objectives.get(id) ?? fail(404, "not_found");
}

/** Returns an objective that the user may change. Only its responsible people and participants may. */
function ownObjective(userId: Id, id: Id): ObjectiveInfo {
  ownChannel(userId, id);
  return data.objectives.get(id) ?? fail(404, "not_found");
}

const objectiveViewFor = (userId: Id, objective: ObjectiveInfo) =>
  sees(userId, objective.id) ? objectiveView(objective) : { id: objective.id, no_view_auth: true };

// --- Reading ---

route("GET /enterprises/:e/objectives/exist", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return { existed: rootsFor(params.e, userId).length > 0 };
});

route("GET /enterprises/:e/objectives/tree/:from/:to", ({ userId, params: { e, from, to } }) => {
  assertStaff(e, userId);
  return rootsFor(e, userId)
    .filter(
      ({ begin_at }) =>
        moveIntoFirstMonth(begin_at) >= Number(from) && moveIntoFirstMonth(begin_at) <= Number(to),
    )
    .map(objectiveTree);
});

route("POST /enterprises/:e/objectives/list", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  return body(ids).flatMap((id) => {
    const objective = data.objectives.get(id);
    return objective ? [objectiveViewFor(userId, objective)] : [];
  });
});

route("POST /enterprises/:e/objectives/computed_info", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  const seen = body(ids).filter((id) => data.objectives.has(id) && sees(userId, id));
  const entries = seen.map((id) => {
    const { finished_amount, plan_amount, unit } = data.objectives.get(id)!;
    return [id, { finished_amount, plan_amount, unit }];
  });
  return { data: Object.fromEntries(entries) };
});

route("GET /objectives/:o/tree", ({ userId, params }) => objectiveTree(readableObjective(userId, params.o)));

route("GET /objectives/:o/children", ({ userId, params }) =>
  childrenOf(readableObjective(userId, params.o).id).map(objectiveTree),
);

route("GET /objectives/:o/parents", ({ userId, params }) =>
  parentsOf(readableObjective(userId, params.o).id).map((id) =>
    objectiveViewFor(userId, data.objectives.get(id)!),
  ),
);

const referencesOf = (objective: ObjectiveInfo) =>
  [...(objective.calc_expr?.expr ?? "").matchAll(/#([a-z0-9]{26})[^#]+#/g)].map(([, id]) => id!);

route("POST /objectives/:o/expr/refs", ({ userId, params }) => {
  const objective = readableObjective(userId, params.o);
  return referencesOf(objective).map((id): ObjectiveExprRef => {
    const [task, other] = [data.tasks.get(id), data.objectives.get(id)];
    const { name = "", admin_ids = [] } = task ?? other ?? {};
    const finished_amount = task ? Number(task.props.goal_value ?? 0) : (other?.finished_amount ?? 0);
    const plan_amount = task ? Number(task.props.goal ?? 0) : (other?.plan_amount ?? 0);
    const isBelow = data.children.get(objective.id)?.includes(id);
    const error = !task && !other ? "Deleted" : other && !isBelow ? "ChangeParent" : undefined;
    const type = other ? "Objective" : "Task";
    return { channel_id: id, name, type, admin_ids, plan_amount, finished_amount, error };
  });
});

route("GET /objective_calc_ref/:id/referenced", ({ userId, params }) => {
  readableChannel(userId, params.id);
  return [...data.objectives.values()].some((objective) => referencesOf(objective).includes(params.id));
});

// --- Changing ---

const amount = z.number();
const changes = z
  .object({
    name: z.string(),
    purpose: z.string(),
    begin_at: time,
    end_at: time,
    unit: z.string(),
    init_amount: amount,
    plan_amount: amount,
  })
  .partial();

const newObjective = z.object({
  objective: changes
    .required({ name: true, begin_at: true, end_at: true })
    .extend({ enterprise_id: z.string() }),
  admin_member_id: z.string(),
  parent_ids: ids.default([]),
  previous_id: z.string().nullish(),
});

const isValidName = (name: string) => name.trim() !== "" && name.length <= 32;
const toTarget = (objective: ObjectiveInfo, userId: Id) => ({
  to: viewers(objective.id),
  enterprise_id: objective.enterprise_id,
  channel_id: objective.id,
  user_id: userId,
});

type Part = Partial<ObjectiveInfo> & { id: Id };

/** Sends the changes to everybody who sees the objectives, merged into one part per objective. */
function announce(baseTarget: ReturnType<typeof toTarget>, changes: Part[]): void {
  const byId = new Map<Id, Part>();
  for (const part of changes) byId.set(part.id, { ...byId.get(part.id), ...part });
  const parts = [...byId.values()];
  const target = { ...baseTarget, to: parts.flatMap(({ id }) => viewers(id)) };
  emit("objective_updated", target, (viewer) => ({ objectives: parts.filter(({ id }) => sees(viewer, id)) }));
  const plans = parts.flatMap(updateOpenPlans);
  if (plans.length)
    emit("objective_plan_updated", target, (viewer) => ({
      objective_plans: plans.filter(({ objective_id }) => sees(viewer, objective_id)),
    }));
}

/** Puts the amount reached into the current and future plans. Past plans keep what was reached by their end. */
function updateOpenPlans({ id, finished_amount }: Part): ObjectivePlan[] {
  if (finished_amount === undefined) return [];
  const openPlans = (data.objectivePlans.get(id) ?? []).filter(({ end_at }) => end_at >= Date.now());
  for (const plan of openPlans) plan.finished_amount = finished_amount;
  return openPlans;
}

function addObjectivePost(objective: ObjectiveInfo, userId: Id, type: string, props: object): void {
  const { id, enterprise_id } = objective;
  const operator = personOf(enterprise_id, userId);
  addPost(data.channels.get(id)!, { user_id: userId, type, props: { id, operator, ...props } });
}

const round = (amount: number) => Number(amount.toFixed(3));

/** Adds the amount to all parents whose sums include the objective, and so on upwards. Returns the changes. */
function addToAncestors(objective: ObjectiveInfo, added: number): Part[] {
  if (!objective.aggregate || !added) return [];
  return parentsOf(objective.id).flatMap((parentId) => {
    const parent = data.objectives.get(parentId);
    if (!parent || parent.calc_expr?.expr) return [];
    // The sum would fall below 0 because somebody has set it lower by hand. That value stays.
    if (Math.min(objective.finished_amount, parent.finished_amount) >= 0 && parent.finished_amount < -added)
      return [];
    parent.finished_amount = round(parent.finished_amount + added);
    parent.update_at = tick();
    const { id, finished_amount, update_at } = parent;
    return [{ id, finished_amount, update_at }, ...addToAncestors(parent, added)];
  });
}

const isSummedUp = ({ unit }: Pick<ObjectiveInfo, "unit">, parents: ObjectiveInfo[]) =>
  parents.length > 0 && parents.every((parent) => parent.unit === unit);

/** After a change of units, adds an objective to its parents' sums if it has their unit, or else takes it out. */
function updateAggregate(objective: ObjectiveInfo, userId: Id, formerUnit: string): Part[] {
  const { id, name, aggregate: wasIncluded, finished_amount: amount } = objective;
  const parents = parentsOf(id).flatMap((parentId) => data.objectives.get(parentId) ?? []);
  const isIncluded = isSummedUp(objective, parents);
  if (isIncluded === wasIncluded) return [];
  const before = parents.map(({ finished_amount }) => finished_amount);
  const sums = wasIncluded ? addToAncestors(objective, -amount) : [];
  Object.assign(objective, { aggregate: isIncluded, update_at: tick() });
  if (isIncluded) sums.push(...addToAncestors(objective, amount));
  parents.forEach((parent, i) => {
    const { finished_amount } = parent;
    const unit = isIncluded ? parent.unit : formerUnit;
    const child = {
      child_id: id,
      child_name: name,
      child_old_aggregate: wasIncluded,
      child_aggregate: isIncluded,
    };
    const props = { ...child, old_finished_amount: before[i], finished_amount, unit };
    addObjectivePost(parent, userId, "system_obj_update_finished", props);
  });
  return [{ id, aggregate: isIncluded, update_at: objective.update_at }, ...sums];
}

route("POST /objectives", ({ userId, body }) => {
  const { objective, admin_member_id, parent_ids, previous_id } = body(newObjective);
  const { name, enterprise_id, begin_at, end_at, unit } = objective;
  assertStaff(enterprise_id, userId);
  if (!isValidName(name)) fail(400, "invalid_name");
  if (!(begin_at < end_at)) fail(400, "invalid_time");
  if (!isStaff(enterprise_id, admin_member_id)) fail(400, "invalid_params");
  const parents = parent_ids.map((id) => readableObjective(userId, id));
  if (parents.some((parent) => parent.enterprise_id !== enterprise_id)) fail(400, "invalid_params");

  const people = { admin_ids: [admin_member_id], participant_ids: [admin_member_id], creator_id: userId };
  const aggregate = isSummedUp({ unit }, parents);
  const values = { name, enterprise_id, begin_at, end_at, unit, aggregate, ...people };
  const created = createObjective(values, parent_ids, previous_id);
  const objective_view = objectiveView(created);
  const target = toTarget(created, userId);
  const seesParent = (viewer: Id) => parent_ids.some((id) => sees(viewer, id));
  const [parentViewers, otherViewers] = [
    target.to.filter(seesParent),
    target.to.filter((viewer) => !seesParent(viewer)),
  ];
  emit("objective_created", { ...target, to: otherViewers }, { objective_view });
  emit("objective_parents_add_child", { ...target, to: parentViewers }, (viewer) => ({
    objective_view,
    parent_ids,
    ...(previous_id != null && { previous_id }),
    member_parent_paths: parentPaths(viewer, created.id),
  }));
  const members = [personOf(enterprise_id, admin_member_id)];
  addObjectivePost(created, userId, "system_create_objective", { name, members });
  for (const parent of parents)
    addObjectivePost(parent, userId, "system_create_objective", { child_id: created.id, child_name: name });
  return objective_view;
});

route("PUT /objectives/:o/patch", ({ userId, params, body }) => {
  const objective = ownObjective(userId, params.o);
  const { name, purpose } = body(changes);
  if (name !== undefined && !isValidName(name)) fail(400, "invalid_name");
  const change = { ...(name !== undefined && { name }), ...(purpose !== undefined && { purpose }) };
  Object.assign(objective, change, { update_at: tick() });
  announce(toTarget(objective, userId), [{ id: objective.id, update_at: objective.update_at, ...change }]);
  const channel = data.channels.get(objective.id)!;
  if (name === undefined || name === channel.name) return;
  channel.name = name;
  announceChannel(channel);
});

const day = (time: Ms) => new Date(time).toLocaleDateString("sv");

route("PUT /objectives/:o/begin_end_at", ({ userId, params, body }) => {
  const objective = ownObjective(userId, params.o);
  const { begin_at: from, end_at: to } = objective;
  const { begin_at = from, end_at = to } = body(changes);
  if (!(begin_at < end_at)) fail(400, "invalid_time");
  Object.assign(objective, { begin_at, end_at, update_at: tick() });
  announce(toTarget(objective, userId), [
    { id: objective.id, begin_at, end_at, update_at: objective.update_at },
  ]);
  const before = { old_begin_at: day(from), old_end_at: day(to) };
  const now = { begin_at: day(begin_at), end_at: day(end_at) };
  addObjectivePost(objective, userId, "system_begin_end_at_objective", { ...before, ...now });
});

for (const [field, type] of [
  ["unit", "system_obj_update_unit"],
  ["init_amount", "system_obj_update_init"],
  ["plan_amount", "system_obj_update_plan"],
] as const) {
  route(`PUT /objectives/:o/${field}`, ({ userId, params, body }) => {
    const objective = ownObjective(userId, params.o);
    const value = body(changes)[field] ?? fail(400, "invalid_params");
    const change = { [field]: value };
    const before = objective[field];
    Object.assign(objective, change, { update_at: tick() });
    announce(toTarget(objective, userId), [{ id: objective.id, update_at: objective.update_at, ...change }]);
    addObjectivePost(objective, userId, type, { [`old_${field}`]: before, ...change });
    if (field !== "unit") return;
    const children = childrenOf(objective.id);
    // The objective's amount includes that of its children. So it must leave its parents' sums before its children
    // leave its own sum, or join its parents' sums after its children have joined its own.
    const family = objective.aggregate ? [objective, ...children] : [...children, objective];
    const sums = family.flatMap((one) => updateAggregate(one, userId, String(before ?? "")));
    if (sums.length) announce(toTarget(objective, userId), sums);
  });
}

route("PUT /objectives/:o/finished_amount", ({ userId, params, body }) => {
  const objective = ownObjective(userId, params.o);
  if (objective.calc_expr?.expr) fail(403, "invalid_authority", "a formula computes the value");
  const { finished_amount, way } = body(
    z.object({ finished_amount: amount, way: z.literal("progress").optional() }),
  );
  const { id, unit, finished_amount: before } = objective;
  objective.finished_amount = finished_amount;
  objective.update_at = tick();
  const ownPart = { id, finished_amount, update_at: objective.update_at };
  announce(toTarget(objective, userId), [ownPart, ...addToAncestors(objective, finished_amount - before)]);
  const props = { old_finished_amount: before, finished_amount, unit };
  const progress = way && { way, effective_at: objective.update_at };
  addObjectivePost(objective, userId, "system_obj_update_finished", { ...props, ...progress });
});

route("DELETE /objectives/:o", ({ userId, params }) => {
  const objective = ownObjective(userId, params.o);
  const { id, name, aggregate, finished_amount } = objective;
  if (childrenOf(id).length) fail(400, "invalid_children");
  const target = toTarget(objective, userId);
  const parents = parentsOf(id).map((parent) => data.objectives.get(parent)!);
  const sums = addToAncestors(objective, -finished_amount);
  for (const parent of parents) {
    data.children.set(
      parent.id,
      data.children.get(parent.id)!.filter((child) => child !== id),
    );
    const props = { child_id: id, child_name: name, aggregate_amount: aggregate ? finished_amount : 0 };
    addObjectivePost(parent, userId, "system_obj_delete", props);
  }
  data.objectives.delete(id);
  data.objectivePlans.delete(id);
  data.channels.delete(id);
  withdrawSendings(({ channel_id }) => channel_id === id);
  emit("objective_deleted", target, { objective_id: id });
  if (sums.length) announce(target, sums);
});
