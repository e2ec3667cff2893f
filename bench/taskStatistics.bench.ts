// What the charts of a task with 5,000 subtasks cost after each change, against picking the subtasks out of the store.
import type { DataMeta } from "@/records/definitions";
import type { Task } from "@/records/tasks";
import {
  getAnalysisBaseInfo,
  statisticFinishTrends,
  statisticStatusData,
} from "@/screens/insight/statistics/taskStatistics";
import { getResultFromMapByIds } from "@/store/dataHelpers";

const DAY = 86_400_000;
const now = Date.now();
const ids = Array.from({ length: 5000 }, (_, i) => `${(i * 7919) % 100003}`.padStart(26, "t"));
const statuses = ["未开始", "已确认", "修复中", "待验证", "验证中", "已关闭", "不予修复"];
const tasks = Object.fromEntries(
  ids.map((id, i) => [
    id,
    JSON.parse(
      JSON.stringify({
        id,
        module: "Tasks",
        type: "Task",
        status: "InProgress",
        status_ex: statuses[i % 7],
        create_at: now - (i % 30) * DAY,
        end_at: now + ((i % 20) - 10) * DAY,
        finish_at: i % 3 ? undefined : now - (i % 14) * DAY,
      }),
    ) as Task,
  ]),
);
const dataMetas = { Task: { type: "Task", name: "任务", fields: [] } as unknown as DataMeta };

const pick = () => getResultFromMapByIds(tasks, ids)!;
const picked = pick();
const count = () => {
  const { timeLocation } = getAnalysisBaseInfo(picked, dataMetas);
  statisticFinishTrends(timeLocation, "day", 7, picked);
  statisticStatusData(timeLocation, "Task", "day", 7, picked, dataMetas);
};

const time = (run: () => unknown) => {
  for (let i = 0; i < 200; i++) run();
  const times = Array.from({ length: 200 }, () => {
    const start = performance.now();
    run();
    return performance.now() - start;
  });
  return times.sort((a, b) => a - b)[100]!;
};
const [picking, counting] = [time(pick), time(count)];
console.log(
  `Statistics of 5,000 tasks: ${counting.toFixed(2)} ms, ${(counting / picking).toFixed(1)} times as long as picking them out of the store (${picking.toFixed(2)} ms)`,
);
