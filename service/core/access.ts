/** Decides who may see and do what. The `assert…` functions refuse the request if the user may not. */

import type { ChannelRow } from "./data";
import { data, isStaff, staffOf } from "./data";
import { fail } from "./http";
import type { Id } from "../../src/records/common";

export function isAdmin(enterpriseId: Id, userId: Id): boolean {
  const staff = staffOf(enterpriseId, userId);
  return staff?.delete_at === 0 && staff.role === "Admin";
}

export function assertStaff(enterpriseId: Id, userId: Id): void {
  if (!data.enterprises.has(enterpriseId)) fail(404, "invalid_enterprise");
  if (!isStaff(enterpriseId, userId)) fail(403, "invalid_authority");
}

export function assertAdmin(enterpriseId: Id, userId: Id): void {
  assertStaff(enterpriseId, userId);
  if (!isAdmin(enterpriseId, userId)) fail(403, "invalid_authority");
}

export function parentsOf(id: Id): Id[] {
  return [...data.children].filter(([, children]) => children.includes(id)).map(([parent]) => parent);
}

/** All staff see the company chat. Members of a task or an objective see it and everything below it. */
export function sees(userId: Id, channelId: Id): boolean {
  const channel = data.channels.get(channelId);
  if (!channel || !isStaff(channel.enterprise_id, userId)) return false;
  // Deleted tasks stay in `data`, so that they can be restored.
  if (data.tasks.get(channelId)?.status === "Deleted") return false;
  return (
    channel.type === "Default" ||
    channel.member_ids.includes(userId) ||
    parentsOf(channelId).some((parent) => sees(userId, parent))
  );
}

/** The users who see the task or objective. */
export function viewers(channelId: Id): Id[] {
  const channel = data.channels.get(channelId);
  const ids = new Set(channel?.member_ids);
  for (const parent of parentsOf(channelId)) for (const id of viewers(parent)) ids.add(id);
  return [...ids];
}

export function readableChannel(userId: Id, channelId: Id): ChannelRow {
  const channel = data.channels.get(channelId) ?? fail(404, "not_found");
  return sees(userId, channelId) ? channel : fail(403, "invalid_authority");
}

export function ownChannel(userId: Id, channelId: Id): ChannelRow {
  const channel = readableChannel(userId, channelId);
  return channel.member_ids.includes(userId) ? channel : fail(403, "invalid_authority");
}

/**
 * Returns the channel if the user may change its checklist, hours, reports, reminders and files. The creator of a task
 * may do so even after leaving its conversation.
 */
export function ownWork(userId: Id, channelId: Id): ChannelRow {
  const channel = readableChannel(userId, channelId);
  return data.tasks.get(channelId)?.creator_id === userId ? channel : ownChannel(userId, channelId);
}

/** The roots of the user's trees: the tasks or objectives that the user sees without seeing a parent of them. */
export function rootsOf(userId: Id, type: ChannelRow["type"]): Set<Id> {
  const seen = [...data.channels.values()].filter((c) => c.type === type && sees(userId, c.id));
  return new Set(seen.map((c) => c.id).filter((id) => !parentsOf(id).some((parent) => sees(userId, parent))));
}
