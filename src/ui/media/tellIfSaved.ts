import { showOperateResult } from "@/navigation/helpers";

/** Waits for what is being saved on the device, and tells how it went. */
export async function tellIfSaved(saving: Promise<unknown>, success = "已保存到相册") {
  const isSaved = await saving.then(
    () => true,
    () => false,
  );
  void showOperateResult(isSaved, isSaved ? success : "请稍后重试");
}
