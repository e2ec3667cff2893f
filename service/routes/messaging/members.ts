/** The members of tasks and objectives. Those of the company chat can't be chosen: they are always the staff. */
import { z } from "zod";

import { announceChannel, setMembers } from "./channels";
import type { Id } from "../../../src/records/common";
import type { ObjectiveInfo } from "../../../src/records/objectives";
import type { Task } from "../../../src/records/tasks";
import { ownChannel, readableChannel, rootsOf, viewers } from "../../core/access";
import type { ChannelRow } from "../../core/data";
import { data, isStaff, personOf, tick } from "../../core/data";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { addPost } from "../../core/posts";
import { ids } from "../../core/shapes";
import { objectiveView, parentPaths } from "../objectives";
import { recordLastUsed } from "../system/lastUsed";
import { metaOf } from "../work/taskRules";
import { taskView } from "../work/tasks";

export const without = (ids: Set<Id>, other: Set<Id>) => [...ids].filter((id) => !other.has(id));

type Row = Task | ObjectiveInfo;

/** Adds new members as participants, and removes those who leave from all fields except the creator. */
function writeMembers(record: Row, joined: Id[], left: Id[]): void {
  const withoutLeavers = (ids: Id[]) => ids.filter((id) => !left.includes(id));
  record.participant_ids = withoutLeavers([...new Set([...record.participant_ids, ...joined])]);
  record.admin_ids = withoutLeavers(record.admin_ids);
  if (!("props" in record)) return;
  for (const { id, type } of metaOf(record)?.fields ?? []) {
    const ids = record.props[id];
    if (type === "Staff" && Array.isArray(ids)) record.props[id] = withoutLeavers(ids);
  }
}

/**
 * Changes the members. Those who join or leave are told what they see from now on, and all who see the record get its
 * new version. `write` puts the change into the record, and may change other fields, too.
 */
export function changeMembers(
  channel: ChannelRow,
  operatorId: Id,
  joined: Id[],
  left: Id[],
  write = (record: Row) => writeMembers(record, joined, left),
): void {
  const { id, enterprise_id, type } = channel;
  const record = data.tasks.get(id) ?? data.objectives.get(id) ?? fail(403, "invalid_authority");
  const affectedIds = [...joined, ...left];
  const before = new Map(affectedIds.map((userId) => [userId, rootsOf(userId, type)]));

  write(record);
  record.update_at = tick();
  setMembers(
    channel,
    [...channel.member_ids, ...joined].filter((p) => !left.includes(p)),
  );
  // A deleted task keeps its members, because it can be restored, but nobody sees it.
  if (data.tasks.get(id)?.status === "Deleted") return;

  const target = { enterprise_id, channel_id: id, user_id: operatorId };
  for (const userId of affectedIds) {
    const [old, now] = [before.get(userId)!, rootsOf(userId, type)];
    const userTarget = { ...target, to: [userId] };
    const task = data.tasks.get(id);
    if (left.includes(userId)) {
      const rooted = without(now, old);
      if (task)
        emit("task_leave", userTarget, { task_id: id, rooted_task_ids: rooted, operator_id: operatorId });
      else
        emit("objective_leave", userTarget, {
          objective_id: id,
          rooted_objective_ids: rooted,
          operator_id: operatorId,
        });
      emit("channel_quit", userTarget, { channel_id: id });
    } else {
      const notRooted = without(old, now);
      if (task) emit("task_join", userTarget, { task: taskView(task), not_rooted_task_ids: notRooted });
      else {
        emit("objective_join", userTarget, {
          objective_view: objectiveView(data.objectives.get(id)!),
          member_parent_paths: parentPaths(userId, id),
          not_rooted_objective_ids: notRooted,
        });
      }
    }
  }
  announceChannel(channel);
  const { admin_ids, participant_ids, update_at } = record;
  const viewersTarget = { ...target, to: viewers(id) };
  const task = data.tasks.get(id);
  if (task) emit("task_updated", viewersTarget, { task: taskView(task) });
  else
    emit("objective_updated", viewersTarget, { objectives: [{ id, admin_ids, participant_ids, update_at }] });

  for (const [people, postType] of [
    [joined, "system_add_to_channel"],
    [left, "system_remove_from_channel"],
  ] as const) {
    if (!people.length) continue;
    const members = people.map((userId) => personOf(enterprise_id, userId));
    // Users who join by themselves were not added by anybody.
    const operator = joined.includes(operatorId) ? undefined : personOf(enterprise_id, operatorId);
    const props = { operator, members, channel_type: type };
    addPost(channel, { user_id: operatorId, type: postType, props });
  }
}

/** Removes a person from all tasks and objectives. A successor joins them, and is responsible where the person was. */
export function removeFromWork(enterpriseId: Id, operatorId: Id, leaverId: Id, successorId?: Id): void {
  for (const channel of data.channels.values()) {
    const record = data.tasks.get(channel.id) ?? data.objectives.get(channel.id);
    if (channel.enterprise_id !== enterpriseId || !record) continue;
    const isLeader = record.admin_ids.includes(leaverId);
    if (![...record.admin_ids, ...record.participant_ids, ...channel.member_ids].includes(leaverId)) continue;
    if (isLeader && successorId)
      record.admin_ids = [...new Set(record.admin_ids.map((id) => (id === leaverId ? successorId : id)))];
    const joins = successorId && !channel.member_ids.includes(successorId);
    changeMembers(channel, operatorId, joins ? [successorId] : [], [leaverId]);
  }
}

function add(channel: ChannelRow, operatorId: Id, ids: Id[]): void {
  const newIds = [...new Set(ids)].filter((id) => !channel.member_ids.includes(id));
  if (newIds.some((id) => !isStaff(channel.enterprise_id, id))) fail(400, "invalid_params");
  recordLastUsed(channel.enterprise_id, operatorId, "ChannelMember", newIds);
  if (newIds.length) changeMembers(channel, operatorId, newIds, []);
}

/** Adds the mentioned people to the task or objective. The company chat already has everybody. */
export function addMentioned(channel: ChannelRow, operatorId: Id, ids: Id[]): void {
  if (channel.type === "Default") return;
  const staff = ids.filter((id) => isStaff(channel.enterprise_id, id));
  add(channel, operatorId, staff);
}

route("POST /channels/:c/members", ({ userId, params, body }) =>
  add(ownChannel(userId, params.c), userId, body(ids)),
);

route("POST /channels/:c/join", ({ userId, params }) =>
  add(readableChannel(userId, params.c), userId, [userId]),
);

route("DELETE /channels/:c/members", ({ userId, params, body }) => {
  const channel = ownChannel(userId, params.c);
  const leaving = body(ids).filter((id) => channel.member_ids.includes(id));
  if (leaving.length) changeMembers(channel, userId, [], leaving);
});

route("POST /channels/:c/admin", ({ userId, params, body }) => {
  const channel = ownChannel(userId, params.c);
  const objective = data.objectives.get(channel.id) ?? fail(400, "invalid_params");
  const { admin_member_id } = body(z.object({ admin_member_id: z.string() }));
  const { enterprise_id } = channel;
  if (!isStaff(enterprise_id, admin_member_id)) fail(400, "invalid_params");
  const [former] = objective.admin_ids;
  const joined = channel.member_ids.includes(admin_member_id) ? [] : [admin_member_id];
  changeMembers(channel, userId, joined, [], () => {
    objective.admin_ids = [admin_member_id];
    objective.participant_ids = [...new Set([...objective.participant_ids, admin_member_id])];
  });
  const props = {
    operator: personOf(enterprise_id, userId),
    old_admin_member: former && personOf(enterprise_id, former),
    new_admin_member: personOf(enterprise_id, admin_member_id),
  };
  addPost(channel, { user_id: userId, type: "system_change_objective_admin", props });
});
