import { deleteNotice, updateNoticeStatus } from "@/actions/work/notices";
import { alert } from "@/navigation/alert";
import { showModal, showModalOverCurrentContext, showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { Notice } from "@/records/notices";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

/** Shows what a receiver can do with a reminder. For all others, the menu is empty. */
export const openNoticeMenu =
  (notice: Notice, channelId: Id): Thunk<void> =>
  (dispatch, getState) => {
    const { id, user_ids, status, delete_at } = notice;
    const canManage = !!user_ids?.includes(getCurrentUserId(getState())) && !delete_at;

    const confirm = (title: string, onPress: () => void) =>
      alert(title, "", [{ text: "取消" }, { text: "确定", onPress }]);
    const close = async () => {
      const { error } = await dispatch(updateNoticeStatus(id, "Finished"));
      void showOperateResult(!error, error ? "关闭提醒失败" : "操作成功");
    };
    const runningOptions = [
      { text: "关闭提醒", action: () => confirm("确定关闭吗？", close) },
      { text: "修改提醒", action: () => showModal("NoticeForm", { channelId, originalNotice: notice }) },
    ];
    const removeOption = {
      text: "删除",
      action: () => confirm("确定删除吗？", () => void dispatch(deleteNotice(id))),
    };
    showModalOverCurrentContext("OptionsModal", {
      items: canManage ? [...(status === "Running" ? runningOptions : []), removeOption] : [],
    });
  };
