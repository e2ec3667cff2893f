import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import { copyText } from "@/platform/clipboard";
import { ManagedConfigModule } from "@/platform/managedConfig";

import { showBottomSheetWithOptions } from "./showBottomSheetWithOptions";

/** Copies a text and shows whether that succeeded. An undefined text counts as a failure. */
export async function copyAndShowResult(text: string | undefined, done = "拷贝成功", failed = "拷贝失败") {
  const isCopied = text !== undefined && (await copyText(text));
  return showOperateResult(isCopied, isCopied ? done : failed);
}

/** Tells the user that the entered text could not be saved, and offers to copy it. */
export const alertUnsavedText = (reason: string, text: string) =>
  alert(reason, `您输入的内容未能保存：${text}`, [
    { text: "知道了", style: "cancel" },
    { text: "拷贝", onPress: () => void copyAndShowResult(text) },
  ]);

/** Offers to copy a part of a message after a long press, unless the phone's administrator has disabled copying. */
export async function showCopyMenu(label: string, text: string) {
  const { copyAndPasteProtection } = await ManagedConfigModule.getConfig();
  if (copyAndPasteProtection === "true") return;
  showBottomSheetWithOptions({ options: [label], cancelButtonIndex: 1 }, () => void copyAndShowResult(text));
}
