import { DefaultUserId } from "@/constants/general";
import { Status, TypePrefix, Types } from "@/constants/posts";
import type { Post } from "@/records/messaging";
import { EmojiIndicesByAlias } from "@/ui/text/emojis";

type PreviewedPost = Pick<Post, "type" | "status" | "message" | "user_id">;

/** One line that tells what a post says. `authorName` is empty as long as the author's record is not loaded. */
export function getPostPreview(post: PreviewedPost, authorName: string | undefined): string {
  if (post.type.startsWith(TypePrefix.SYSTEM)) return "系统消息";
  if (!post.type.startsWith(TypePrefix.CUSTOM) || !authorName) return post.message;
  return `${authorName}：${getContent(post)}`;
}

function getContent({ type, status, message, user_id }: PreviewedPost): string {
  if (status === Status.RECALL) return "撤回一条消息";
  if (type === Types.CustomCombine) return "[合并消息]";
  if (type === Types.CustomFile) return "[文件]";
  if (type === Types.CustomNotice) return `[提醒]${message}`;
  return user_id === DefaultUserId ? "[Kobi消息]" : message;
}

/** The text in pieces, in turn plain text and the name of an emoji. */
export function splitByEmojis(text: string): string[] {
  const pieces: string[] = [];
  let end = 0;
  for (const { 0: code, 1: name = "", index } of text.matchAll(/:([\w+-]+):(?!\w)/g)) {
    if (!EmojiIndicesByAlias.has(name)) continue;
    pieces.push(text.slice(end, index), name);
    end = index + code.length;
  }
  return [...pieces, text.slice(end)];
}
