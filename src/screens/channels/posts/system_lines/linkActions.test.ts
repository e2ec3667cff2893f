import { loadChannelIfNeed } from "@/actions/messaging/channels";
import { loadObjectiveIfNeed } from "@/actions/work/objectives";
import { goToAssignScreen, goToScreenObjectiveDetail, showOperateResult } from "@/navigation/helpers";
import type { Dispatch, GetState, Thunk } from "@/store/types";

import { goToObjectiveDetail, goToTaskTreeDetail } from "./linkActions";

jest.mock("@/actions/messaging/channels");
jest.mock("@/actions/work/objectives");
jest.mock("@/actions/work/taskChanges");
jest.mock("@/navigation/helpers");
beforeEach(() => jest.clearAllMocks());

const answer = (load: unknown, result: object) =>
  jest.mocked(load as () => unknown).mockReturnValue(Promise.resolve(result));
const dispatch = ((action: unknown) => action) as Dispatch;
const openLink = (open: Thunk<unknown>) => open(dispatch, (() => ({})) as GetState);

test("a link opens an objective or task only if the user may view it", async () => {
  const refused = [false, "没有查看权限"];
  for (const result of [{ error: {} }, { data: undefined }, { data: { id: "o", no_view_auth: true } }]) {
    answer(loadObjectiveIfNeed, result);
    await openLink(goToObjectiveDetail("o"));
    expect(showOperateResult).toHaveBeenLastCalledWith(...refused);
  }
  answer(loadChannelIfNeed, { error: {} });
  await openLink(goToTaskTreeDetail("t"));
  expect(showOperateResult).toHaveBeenCalledTimes(4);
  expect(goToAssignScreen).not.toHaveBeenCalled();
  expect(goToScreenObjectiveDetail).not.toHaveBeenCalled();

  answer(loadObjectiveIfNeed, { data: { id: "o" } });
  await openLink(goToObjectiveDetail("o", "plan"));
  expect(goToScreenObjectiveDetail).toHaveBeenCalledWith({ channelId: "o", anchor: "plan" });
});
