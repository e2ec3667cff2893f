import { DefaultUserId } from "@/constants/general";
import type { Post } from "@/records/messaging";

import { getPostPreview, getSpokenPreview, splitByEmojis } from "./postPreview";

const post = {
  type: "custom_generic",
  status: "Normal",
  message: "你好",
  props: {},
  user_id: "u1",
} satisfies Partial<Post>;

test.each<[string, Partial<Post>, string | undefined]>([
  ["小李：你好", {}, "小李"],
  ["你好", {}, undefined],
  ["小李：各位： 1. 提交周报", { message: "\n各位：\n\n  1. 提交周报\n" }, "小李"],
  ["小李：撤回一条消息", { type: "custom_file", status: "Recall" }, "小李"],
  ["撤回一条消息", { status: "Recall" }, ""],
  ["小李：[文件]", { type: "custom_file" }, "小李"],
  ["小李：[合并消息]", { type: "custom_combine" }, "小李"],
  ["小李：[提醒]你好", { type: "custom_notice" }, "小李"],
  ["小李：已完成", { type: "custom_report", message: "", props: { content: "已完成", risk: "无" } }, "小李"],
  ["小李：缺人", { type: "custom_report", message: "", props: { content: "", for_help: "缺人" } }, "小李"],
  ["Kobi：[Kobi消息]", { type: "custom_invite_success", user_id: DefaultUserId }, "Kobi"],
  ["系统消息", { type: "system_create_channel" }, "小李"],
  ["你好", { type: "view_channel_member" }, "小李"],
])('a post\'s preview reads "%s"', (preview, changes, authorName) => {
  expect(getPostPreview({ ...post, ...changes }, authorName)).toBe(preview);
});

test("a spoken preview contains emoji instead of their names", () => {
  const message = "好的 :smile: :qel_kobi_1:";
  expect(getSpokenPreview({ ...post, message }, "小李")).toBe("小李：好的 😄 表情");
});

test.each([
  ["ok:smile:", ["ok", "smile", ""]],
  [":+1::tada:好", ["", "+1", "", "tada", "好"]],
  [":smile:d 12:30:45", [":smile:d 12:30:45"]],
  [":nobody: :a:smile:", [":nobody: :a", "smile", ""]],
])('a preview is split at the emoji in "%s"', (text, pieces) => {
  expect(splitByEmojis(text)).toEqual(pieces);
});
