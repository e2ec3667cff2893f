/** What managers see of the work of their people. */
import { z } from "zod";

import { overlapsPeriod, taskView } from "./tasks";
import type { TaskViewRange } from "../../../src/client/routes/progress";
import type { TeamTaskCounts } from "../../../src/client/routes/work";
import type { Id, Ms } from "../../../src/records/common";
import type { Task, TeamWorkHoursRow } from "../../../src/records/tasks";
import { assertStaff, isAdmin, sees } from "../../core/access";
import { data, isStaff, staffsOf } from "../../core/data";
import { fail, route } from "../../core/http";
import { ids, pagination, time } from "../../core/shapes";
import { branchOf, departmentsOf, departmentTree, peopleOf, rootOf } from "../organisation/departments";

const DAY = 24 * 3600_000;

/** Administrators see all departments, others see those that they manage. */
function viewRange(enterpriseId: Id, userId: Id): TaskViewRange {
  assertStaff(enterpriseId, userId);
  const managed = departmentsOf(enterpriseId).filter(({ roles_map }) => roles_map.Manager === userId);
  const managedBelow = new Set(managed.flatMap((department) => branchOf(department).slice(1)));
  const tops = isAdmin(enterpriseId, userId)
    ? [rootOf(enterpriseId)]
    : managed.filter((department) => !managedBelow.has(department));
  const people = managed.flatMap(branchOf).flatMap(peopleOf);
  const member_ids = [...new Set(people)].filter((id) => id !== userId && isStaff(enterpriseId, id));
  return {
    ...(tops.length && { departments: tops.map(departmentTree) }),
    ...(member_ids.length && { subordinate: { id: -1, parent_id: 0, name: "我的下属", member_ids } }),
    ...(isAdmin(enterpriseId, userId) && {
      range: {
        id: -2,
        parent_id: 0,
        name: "全体成员",
        member_ids: staffsOf(enterpriseId).map(({ user_id }) => user_id),
      },
    }),
  };
}

/** Whether all these people work in the enterprise and the user may see their work. */
function isInRange(enterpriseId: Id, userId: Id, memberIds: Id[]): boolean {
  const { departments = [], subordinate } = viewRange(enterpriseId, userId);
  const allowed = new Set([userId, ...(subordinate?.member_ids ?? [])]);
  for (const id of departments.flatMap(branchOf).flatMap(peopleOf)) allowed.add(id);
  return memberIds.every((id) => allowed.has(id) && isStaff(enterpriseId, id));
}

function assertRange(enterpriseId: Id, userId: Id, memberIds: Id[]) {
  if (!isInRange(enterpriseId, userId, memberIds)) fail(403, "invalid_authority");
}

const seenTasks = (enterpriseId: Id, userId: Id) =>
  [...data.tasks.values()].filter((task) => task.enterprise_id === enterpriseId && sees(userId, task.id));

/** Which tasks each tile counts. The end of the time span is exclusive. */
const tests: Record<keyof TeamTaskCounts, (task: Task, from: Ms, to: Ms) => boolean> = {
  total: ({ begin_at, end_at }, from, to) => [begin_at, end_at].some((at) => at && at >= from && at < to),
  in_progress: ({ status, begin_at = 0, end_at = Infinity }, from, to) =>
    status === "InProgress" && begin_at < to && end_at >= from,
  overdue: ({ status, end_at }, from, to) =>
    status !== "Finished" && !!end_at && end_at >= from && end_at < Math.min(to, Date.now()),
  finished: ({ finish_at }, from, to) => !!finish_at && finish_at >= from && finish_at < to,
  new_create: ({ create_at }, from, to) => create_at >= from && create_at < to,
};

const teamCriteria = z.object({
  member_ids: ids,
  role: z.enum(["Admin", "Participant"]),
  begin_at: time,
  end_at: time,
});

function findTasks(enterpriseId: Id, userId: Id, { member_ids, role }: z.infer<typeof teamCriteria>) {
  const people = new Set(member_ids);
  return seenTasks(enterpriseId, userId).filter((task) =>
    (role === "Admin" ? task.admin_ids : task.participant_ids).some((id) => people.has(id)),
  );
}

route("GET /enterprises/:e/tasks/view/range", ({ userId, params }) => viewRange(params.e, userId));

route("POST /enterprises/:e/tasks/team/statistic/nums", ({ userId, params, body }) => {
  const criteria = body(teamCriteria);
  if (!isInRange(params.e, userId, criteria.member_ids)) return { error: true, message: "invalid_member_id" };
  const tasks = findTasks(params.e, userId, criteria);
  return Object.fromEntries(
    Object.entries(tests).map(([key, test]) => [
      key,
      tasks.filter((task) => test(task, criteria.begin_at, criteria.end_at)).length,
    ]),
  );
});

route("POST /enterprises/:e/tasks/team/table", ({ userId, params, body }) => {
  const query_type = z.enum(Object.keys(tests) as (keyof TeamTaskCounts)[]);
  const criteria = body(teamCriteria.extend({ ...pagination.shape, query_type }));
  assertRange(params.e, userId, criteria.member_ids);
  const test = tests[criteria.query_type];
  return findTasks(params.e, userId, criteria)
    .filter((task) => test(task, criteria.begin_at, criteria.end_at))
    .slice(criteria.start, criteria.start + criteria.count)
    .map(taskView);
});

/** The unfinished tasks in the time span. */
route("POST /enterprises/:e/tasks/team/gantt", ({ userId, params, body }) => {
  const criteria = body(teamCriteria);
  assertRange(params.e, userId, criteria.member_ids);
  return findTasks(params.e, userId, criteria)
    .filter((task) => task.status !== "Finished" && overlapsPeriod(task, criteria.begin_at, criteria.end_at))
    .map(taskView);
});

/** Each member's hours on a task, spread over its working days. `from` is midnight in the reader's time zone. */
route("POST /enterprises/:e/tasks/team/work_hours", ({ userId, params, body }) => {
  const { member_ids, from, to } = body(z.object({ member_ids: ids, from: time, to: time }));
  assertRange(params.e, userId, member_ids);
  const people = new Set(member_ids);
  const tasks = new Map(seenTasks(params.e, userId).map((task) => [task.id, task]));
  const isWorkday = (day: Ms) => new Date(day + DAY / 2).getDay() % 6 !== 0;
  const rows: TeamWorkHoursRow[] = [];
  for (const { channel_id, user_id, work_hours, est_work_hours } of data.workHours) {
    const task = tasks.get(channel_id);
    if (!task?.begin_at || !task.end_at || !people.has(user_id)) continue;
    const first = from + Math.floor((task.begin_at - from) / DAY) * DAY;
    const days = Array.from({ length: Math.ceil((task.end_at - first) / DAY) }, (_, i) => first + i * DAY);
    const workdays = days.filter(isWorkday);
    // A task without working days is done on the weekend.
    const planned = workdays.length ? workdays : days;
    const past = planned.filter((work_date) => work_date < Date.now());
    const share = (hours: number | null, of: Ms[]) => Math.round((10 * (hours ?? 0)) / of.length) / 10;
    for (const work_date of planned)
      if (work_date >= from && work_date < to)
        rows.push({
          user_id,
          work_date,
          channel_id,
          name: task.name,
          work_hours: past.includes(work_date) ? share(work_hours, past) : 0,
          est_work_hours: share(est_work_hours, planned),
        });
  }
  return rows;
});

route("POST /enterprises/:e/tasks/team/work_hours/unset", ({ userId, params, body }) => {
  const { user_id, end_at_from, end_at_to } = body(
    z.object({ user_id: z.string(), end_at_from: time, end_at_to: time }),
  );
  assertRange(params.e, userId, [user_id]);
  const hasEstimate = (taskId: Id) =>
    data.workHours.some((row) => row.channel_id === taskId && row.user_id === user_id && row.est_work_hours);
  const found = seenTasks(params.e, userId).filter(
    ({ id, end_at = 0, admin_ids, participant_ids }) =>
      end_at >= end_at_from &&
      end_at < end_at_to &&
      [...admin_ids, ...participant_ids].includes(user_id) &&
      !hasEstimate(id),
  );
  return { data: found.map(({ id, name }) => ({ name, channelId: id })) };
});
