import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import { copyText } from "@/platform/clipboard";
import { ManagedConfigModule } from "@/platform/managedConfig";

import { showBottomSheetWithOptions } from "./showBottomSheetWithOptions";

/** Copies a text and tells how it went. It fails without one. */
export async function copyAndShowResult(text: string | undefined, done = "拷贝成功", failed = "拷贝失败") {
  const isCopied = text !== undefined && (await copyText(text));
  return showOperateResult(isCopied, isCopied ? done : failed);
}

/** What the user has written has lost its place. He can take it along. */
export const alertUnsavedText = (reason: string, text: string) =>
  alert(reason, `您输入的内容未能保存：${text}`, [
    { text: "知道了", style: "cancel" },
    { text: "拷贝", onPress: () => void copyAndShowResult(text) },
  ]);

/** What a long press on a part of a message offers, unless the phone's administrator has turned that off. */
export async function showCopyMenu(label: string, text: string) {
  const { copyAndPasteProtection } = await ManagedConfigModule.getConfig();
  if (copyAndPasteProtection === "true") return;
  showBottomSheetWithOptions({ options: [label], cancelButtonIndex: 1 }, () => void copyAndShowResult(text));
}
