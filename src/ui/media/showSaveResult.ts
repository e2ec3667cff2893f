import { SavePermissionDenied } from "@/actions/messaging/files/saveFiles";
import { showOperateResult } from "@/navigation/helpers";

/** Waits until a file has been saved on the device, and tells the user whether that succeeded. */
export async function showSaveResult(saving: Promise<unknown>, success = "已保存到相册") {
  try {
    await saving;
    void showOperateResult(true, success);
  } catch (error) {
    if (!(error instanceof SavePermissionDenied)) void showOperateResult(false, "请稍后重试");
  }
}
