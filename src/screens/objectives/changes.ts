import {
  createObjective,
  deleteObjective,
  getObjectiveCalcReferencedStatus,
  modifyObjective,
} from "@/actions/work/objectives";
import type { RequestError, Result } from "@/common/result";
import { getYearBeginTimestamp, getYearEndTimestamp } from "@/common/time";
import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { ObjectiveInfo } from "@/records/objectives";
import { getChannelRelationsByParentId } from "@/store/channels/selectors";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { getObjective } from "@/store/objectives/selectors";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { getCurrentYear } from "@/store/views/selectors";

const okButton = [{ text: "知道了" }];

/**
 * Sends a change and shows its result: `actionName` followed by "成功" or "失败". Resolves to true if the change
 * succeeded.
 */
export const sendChange =
  (change: Thunk<Promise<Result<unknown>>>, actionName = "修改"): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    const { error } = await dispatch(change);
    showResult(actionName, error);
    return !error;
  };

/** Shows the result of a change, unless the user has switched to another company in the meantime. */
function showResult(actionName: string, error: RequestError | undefined) {
  if (!error?.isOutdated) void showOperateResult(!error, actionName + (error ? "失败" : "成功"));
}

/**
 * Creates an objective and returns its id. A root takes the whole year shown, a child the months and the unit of its
 * parent.
 */
export const createObjectiveByName =
  (name: string, parentId: Id | ""): Thunk<Promise<Id | undefined>> =>
  async (dispatch, getState) => {
    if (!name) {
      alert(parentId ? "不能创建子目标" : "不能创建目标", "请先输入任务目标", okButton);
      return undefined;
    }
    const state = getState();
    const year = Number(getCurrentYear(state));
    const parent = parentId ? getObjective(state, parentId) : undefined;
    const { begin_at = getYearBeginTimestamp(year), end_at = getYearEndTimestamp(year), unit } = parent ?? {};
    const objective = { name, enterprise_id: getCurrentEnterpriseId(state), begin_at, end_at, unit };
    const lastSibling = parentId && getChannelRelationsByParentId(state, parentId)?.at(-1);
    const parentIds = parentId ? [parentId] : [];
    const { data, error } = await dispatch(
      createObjective(objective, getCurrentUserId(state), parentIds, lastSibling || undefined),
    );
    showResult("目标创建", error);
    return data?.id;
  };

export const renameObjective = (id: Id, name: string) =>
  sendChange(modifyObjective(id, { name }), "目标名称修改");

/**
 * Deletes an objective after asking the user, with a warning if a formula refers to it. Only objectives without
 * children can be deleted.
 */
export const removeObjective =
  ({ id, leaf }: ObjectiveInfo): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (!leaf) {
      alert("不能删除目标：", "此目标含有子目标，请先删除所有子目标；", okButton);
      return;
    }
    const { data: isReferenced, error } = await dispatch(getObjectiveCalcReferencedStatus(id));
    if (error) return showResult("目标删除", error);
    const warning = "目标已被父目标引用作为其当前值的计算公式，删除可能会导致公式计算错误";
    alert("确定删除此目标吗？", isReferenced ? warning : "", [
      { text: "取消", style: "cancel" },
      { text: "确定", onPress: () => void dispatch(sendChange(deleteObjective(id), "目标删除")) },
    ]);
  };
