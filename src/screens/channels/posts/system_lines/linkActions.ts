import { loadChannelIfNeed } from "@/actions/messaging/channels";
import { loadObjectiveIfNeed } from "@/actions/work/objectives";
import { restoreTask } from "@/actions/work/taskChanges";
import { AppEventBus } from "@/common/appEventBus";
import { type PostInputContent } from "@/constants/channelEvents";
import { ObjectiveDetailFocus } from "@/constants/domain";
import {
  goToScreenChannel,
  goToAssignScreen,
  goToScreenObjectiveDetail,
  goToScreenTaskDetail,
  showModal,
  showOperateResult,
} from "@/navigation/helpers";
import { makeSameScreenCheck } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { Thunk } from "@/store/types";

/** The actions of the links inside system lines. */

type Focus = (typeof ObjectiveDetailFocus)[keyof typeof ObjectiveDetailFocus];

const showNoPermission = () => showOperateResult(false, "没有查看权限");

export const goToObjectiveDetail =
  (objectiveId: Id, anchor: Focus = ObjectiveDetailFocus.DETAIL): Thunk<Promise<unknown>> =>
  async (dispatch) => {
    const isHere = makeSameScreenCheck();
    const { data } = await dispatch(loadObjectiveIfNeed(objectiveId));
    if (!isHere()) return;
    if (!data || data.no_view_auth) return showNoPermission();
    goToScreenObjectiveDetail({ channelId: objectiveId, anchor });
  };

/** Creates an action that opens a screen of a task, provided that the user may see the task. */
const withTask =
  (open: (taskId: Id) => void) =>
  (taskId: Id): Thunk<Promise<unknown>> =>
  async (dispatch) => {
    const isHere = makeSameScreenCheck();
    const { data } = await dispatch(loadChannelIfNeed(taskId));
    if (!isHere()) return;
    return data ? open(taskId) : showNoPermission();
  };

export const goToTaskDetail = withTask((channelId) => goToScreenTaskDetail({ channelId }));

export const goToTaskTreeDetail = withTask((taskId) => goToAssignScreen("TaskTreeDetail", { taskId }));

export const goToChannel =
  (channelId: Id): Thunk<void> =>
  () =>
    goToScreenChannel({ channelId });

export const removeAddedMembers =
  (channelId: Id, members: unknown): Thunk<void> =>
  () =>
    showModal("ChannelRemoveMember", { members, channelId });

export const recoverTask =
  (taskId: Id): Thunk<Promise<unknown>> =>
  async (dispatch) => {
    const { error } = await dispatch(restoreTask(taskId));
    return showOperateResult(!error, error ? "恢复失败" : "恢复成功");
  };

/** Puts a recalled text back into the post input. */
export const reedit =
  (message: string, mentionIds: Id[]): Thunk<void> =>
  () => {
    const content: PostInputContent = { kind: "reedit", message, mentionIds };
    AppEventBus.emit("POST_INPUT_CONTENT", content);
  };
