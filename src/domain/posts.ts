import { Posts } from "@/constants/domain";
import { MaxRetry, Status, TypePrefix, Types } from "@/constants/posts";
import type { Id } from "@/records/common";
import type { Channel, Post } from "@/records/messaging";
import type { Notice } from "@/records/notices";

import { isChannelDefaulted, isChannelObjective } from "./channels";

/** A post of the service or one that is still being sent. */
type AnyPost = Pick<Post, "type" | "user_id"> & {
  status: string;
  flagged?: boolean;
  file?: { status?: string };
};

export const isSystemPost = ({ type }: Pick<Post, "type">) => type.startsWith(TypePrefix.SYSTEM);

export const isMeMessage = ({ type }: Pick<Post, "type">) => type === Posts.POST_TYPES.ME;

/** Whether a post has failed so often that it can only be deleted. */
export const hasExhaustedRetries = ({ retry = 0 }: { retry?: number }) => retry >= MaxRetry;

/**
 * Returns the text of messages that were forwarded together. Their post contains the texts as a JSON list. A text that
 * is such a post itself is a JSON list again.
 */
export function getCombinedText(message: string): string {
  try {
    const texts: unknown = JSON.parse(message);
    if (Array.isArray(texts)) return texts.map((text) => getCombinedText(String(text ?? ""))).join("");
  } catch {
    // Not JSON, but an ordinary text.
  }
  return message;
}

// --- Which actions a post allows ---

interface OfPost {
  post: AnyPost;
}
interface InChannel extends OfPost {
  channel: Pick<Channel, "type"> | undefined;
}
interface ByUser extends OfPost {
  currentUserId: Id;
}
interface OfNotice extends InChannel, ByUser {
  notice: Pick<Notice, "status" | "delete_at" | "user_ids"> | undefined;
}

const isNormal = ({ status }: AnyPost) => status === Status.NORMAL;
const isNormalOfType = (post: AnyPost, ...types: string[]) => isNormal(post) && types.includes(post.type);

export const canFlagged = ({ post }: OfPost) =>
  isNormal(post) && !post.flagged && post.type !== Types.CustomNotice;

export const canCancelFlagged = ({ post }: OfPost) => isNormal(post) && !!post.flagged;

export const canCreateNotice = ({ post, channel }: InChannel) =>
  !isChannelObjective(channel) && isNormalOfType(post, Types.CustomGeneric);

/** A reminder belongs to its author and to the people whom it reminds: the service refuses everybody else. */
export const canDeleteNotice = ({ post, channel, notice, currentUserId }: OfNotice) =>
  !isChannelObjective(channel) &&
  isNormalOfType(post, Types.CustomNotice) &&
  !!notice &&
  !notice.delete_at &&
  (post.user_id === currentUserId || !!notice.user_ids?.includes(currentUserId));

export const canEditNotice = (of: OfNotice) => canDeleteNotice(of) && of.notice?.status === "Running";

export const canDeleteReport = ({ post, currentUserId }: ByUser) =>
  isNormalOfType(post, Types.CustomReport) && post.user_id === currentUserId;

export const canEditReport = canDeleteReport;

export const canCopy = ({ post }: OfPost) => isNormalOfType(post, Types.CustomGeneric, Types.CustomReport);

export const canForward = ({ post }: OfPost) =>
  isNormalOfType(post, Types.CustomGeneric, Types.CustomFile) && post.file?.status !== "Deleted";

export const canMultiSelect = canForward;

export const canRecall = ({ post, currentUserId }: ByUser) =>
  isNormal(post) &&
  post.user_id === currentUserId &&
  post.type !== Types.CustomNotice &&
  post.type !== Types.CustomReport;

export const canCreateChildChannel = ({ post, channel }: InChannel) =>
  !isChannelDefaulted(channel) && !isChannelObjective(channel) && isNormalOfType(post, Types.CustomGeneric);
