import { updatedEntrances } from "@/store/entrances/actions";
import { getEntranceKey } from "@/store/entrances/entranceRecords";
import * as entrances from "@/store/entrances/selectors";
import { getFilterById, makeGetFilters } from "@/store/filters/selectors";
import { addedTaskWatch, removedTaskWatch } from "@/store/tasks/actions";
import { makeGetTaskWatchTaskIds, makeIsTaskWatched } from "@/store/tasks/selectors";
import { connectToService } from "@/testing/connectToService";

import { loadAllCollaborationEntrances } from "./entrances";
import { loadAllFilters } from "./filters";
import { loadTaskWatches } from "./taskWatches";
import { fixedId } from "../../../service/core/data";

it("loads the entrances, filters and watched tasks of the collaboration tab", async () => {
  const service = await connectToService();
  await service.dev("POST /reset", { seed: "demo" });
  const { dispatch, getState } = await service.signIn("13800000001");
  const getFilters = makeGetFilters();
  const getWatchedIds = makeGetTaskWatchTaskIds();
  const isWatched = makeIsTaskWatched();
  expect([
    entrances.getQuickCollaborationEntrances(getState()),
    getFilters(getState(), "Standalone"),
    getWatchedIds(getState(), "My"),
    isWatched(getState(), "My", fixedId("budget")),
  ]).toEqual([null, null, null, false]);

  await Promise.all([
    dispatch(loadAllCollaborationEntrances()),
    dispatch(loadAllFilters()),
    dispatch(loadTaskWatches()),
  ]);
  await service.close();

  const quick = entrances.getQuickCollaborationEntrances(getState()) ?? [];
  expect(quick[0]?.name).toBe("重点任务");
  expect(quick.slice(-4).map(getEntranceKey)).toEqual(["today_todo", "running", "overdue", "not_planned"]);
  expect(quick.map(({ filter_id }) => getFilterById(getState(), filter_id)?.type)).not.toContain(undefined);
  dispatch(updatedEntrances([{ ...quick[0]!, type: null as never }]));
  expect(entrances.getQuickCollaborationEntrances(getState())?.[0]?.name).toBe("重点任务");
  const projects = entrances.makeGetTaskTypeCollaborationEntrances()(getState(), "Projects") ?? [];
  expect(projects.map(getEntranceKey)).toContain("Project");
  expect(getFilters(getState(), "Standalone")).not.toHaveLength(0);

  const watched = ["channelsales", "budget", "mobilechat"].map((key) => fixedId(key));
  expect(getWatchedIds(getState(), "My")).toEqual(watched);
  dispatch(addedTaskWatch("My", { id: 10, channel_id: fixedId("website") }));
  dispatch(removedTaskWatch("My", 2));
  expect(getWatchedIds(getState(), "My")).toEqual(["website", "channelsales", "mobilechat"].map(fixedId));
  expect(isWatched(getState(), "My", fixedId("budget"))).toBe(false);
});
