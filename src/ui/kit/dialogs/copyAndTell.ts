import { showOperateResult } from "@/navigation/helpers";
import { copyText } from "@/platform/clipboard";
import { ManagedConfigModule } from "@/platform/managedConfig";

/** Copies a text, unless the company forbids it, and tells how it went. */
export async function copyAndTell(text: string | undefined) {
  const { copyAndPasteProtection } = await ManagedConfigModule.getConfig();
  const isCopied = text !== undefined && copyAndPasteProtection !== "true" && (await copyText(text));
  return showOperateResult(isCopied, isCopied ? "拷贝成功" : "拷贝失败");
}
