import { toList } from "@/common/parse";
import { Status, Types } from "@/constants/posts";
import type { Person } from "@/records/organisation";
import type { StoredPost } from "@/store/posts/types";

import { channelLines } from "./channelLines";
import { reedit } from "./linkActions";
import { objectiveLines } from "./objectiveLines";
import { link, say, type LineContext, type SystemLine } from "./sentence";
import { taskLines } from "./taskLines";

/** Lines that are replaced when their post is recalled. */
const replaceableLines = { ...taskLines, ...objectiveLines };

/** Returns the line of a system or recalled post: null when there is nothing to show, undefined for an unknown type. */
export function writeSystemLine(post: StoredPost, context: LineContext): SystemLine | null | undefined {
  const line = write(post, context);
  return Array.isArray(line) ? { sentence: line } : line;
}

function write(post: StoredPost, context: LineContext) {
  const { type, status, props } = post;
  if (channelLines[type]) return channelLines[type](props, context);
  if (status === Status.RECALL) return writeRecall(post, context);
  return replaceableLines[type]?.(props, context);
}

function writeRecall(
  { type, user_id, message, editable, props }: StoredPost,
  { currentUserId, person }: LineContext,
) {
  const isOwn = user_id === currentUserId;
  const name = isOwn ? "你" : person;
  if (type === Types.CustomNotice) return say`${name}删除了提醒-${message}`;
  const canEdit = isOwn && type === Types.CustomGeneric && editable;
  const mentioned = toList(props.mention_members) as (Person | null)[];
  const mentionIds = mentioned.flatMap((member) => member?.user_id ?? []);
  return say`${name}撤回了一条消息${canEdit && link("  重新编辑", reedit(message, mentionIds))}`;
}
