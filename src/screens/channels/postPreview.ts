import { joinLines } from "@/common/characters";
import { DefaultUserId } from "@/constants/general";
import { Status, TypePrefix, Types } from "@/constants/posts";
import { listReportTexts } from "@/domain/reportTexts";
import type { Post } from "@/records/messaging";
import type { StoredPost } from "@/store/posts/types";
import { EmojiIndicesByAlias, replaceEmojiCodes } from "@/ui/text/emojis";

import { textOf } from "./posts/system_lines/sentence";

type PreviewedPost = Pick<StoredPost, "type" | "status" | "message" | "props" | "user_id">;

/** Returns the text of a post. Reports and posts by the assistant keep their text in `props`. */
export const getWrittenText = ({ message, props }: Pick<Post, "message" | "props">) =>
  textOf(message) || listReportTexts(props)[0]?.text || textOf(props.title) || "[消息]";

/** Returns a preview of a post in one line. `authorName` is empty until the author's record is loaded. */
export function getPostPreview(post: PreviewedPost, authorName: string | undefined): string {
  if (post.type.startsWith(TypePrefix.SYSTEM)) return "系统消息";
  if (post.status === Status.RECALL && !authorName) return "撤回一条消息";
  if (!post.type.startsWith(TypePrefix.CUSTOM) || !authorName) return joinLines(getWrittenText(post));
  return `${authorName}：${joinLines(getContent(post))}`;
}

/** Returns the same preview for screen readers, which would otherwise read out the names of emoji. */
export const getSpokenPreview = (post: PreviewedPost, authorName: string | undefined) =>
  replaceEmojiCodes(getPostPreview(post, authorName)).replace(/(?<!\w):qel\w+:/g, "表情");

function getContent(post: PreviewedPost): string {
  const { type, status, message, user_id } = post;
  if (status === Status.RECALL) return "撤回一条消息";
  if (type === Types.CustomCombine) return "[合并消息]";
  if (type === Types.CustomFile) return "[文件]";
  if (type === Types.CustomNotice) return `[提醒]${message}`;
  return user_id === DefaultUserId ? "[Kobi消息]" : getWrittenText(post);
}

/** Splits a text into pieces that alternate between plain text and the name of an emoji. */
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
