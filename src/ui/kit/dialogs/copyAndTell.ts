import { showOperateResult } from "@/navigation/helpers";
import { copyText } from "@/platform/clipboard";
import { ManagedConfigModule } from "@/platform/managedConfig";

import { showBottomSheetWithOptions } from "./showBottomSheetWithOptions";

/** Copies a text and tells how it went. It fails without one. */
export async function copyAndTell(text: string | undefined, done = "拷贝成功", failed = "拷贝失败") {
  const isCopied = text !== undefined && (await copyText(text));
  return showOperateResult(isCopied, isCopied ? done : failed);
}

/** A company may keep what is written in its channels on the phone. Ids, numbers and addresses are free. */
export async function mayCopyMessages() {
  const { copyAndPasteProtection } = await ManagedConfigModule.getConfig();
  return copyAndPasteProtection !== "true";
}

/** As `copyAndTell`, for messages and reports. */
export const copyMessage = async (text: string | undefined) =>
  copyAndTell((await mayCopyMessages()) ? text : undefined);

/** What a long press on a part of a message offers, unless copying is forbidden. */
export async function offerCopy(label: string, text: string) {
  if (!(await mayCopyMessages())) return;
  showBottomSheetWithOptions({ options: [label], cancelButtonIndex: 1 }, () => void copyAndTell(text));
}
