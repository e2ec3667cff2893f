/** Who worked on a task and on all below it, and from which departments they come. */
import { peopleOf } from "./taskRules";
import { childrenOf } from "./tasks";
import type { Id } from "../../../src/records/common";
import type { Task } from "../../../src/records/tasks";
import { readableChannel, sees } from "../../core/access";
import { data, personOf } from "../../core/data";
import { fail, route } from "../../core/http";
import { departmentsOf, hasPerson } from "../organisation/departments";

/** The task and what the user sees below it, each once. */
function visibleTreeOf(userId: Id, taskId: Id): Task[] {
  const root = data.tasks.get(readableChannel(userId, taskId).id) ?? fail(404, "not_found");
  const visibleTasks = new Set([root]);
  // The loop also visits the tasks that it adds.
  for (const task of visibleTasks)
    for (const child of childrenOf(task.id)) if (sees(userId, child.id)) visibleTasks.add(child);
  return [...visibleTasks];
}

const peopleIn = (tasks: Task[]) => [...new Set(tasks.flatMap(peopleOf))];

const departmentsWith = ({ enterprise_id }: Task, userIds: Id[]) =>
  departmentsOf(enterprise_id)
    .map((department) => ({
      id: department.id,
      name: department.name,
      user_ids: userIds.filter((id) => hasPerson(department, id)),
    }))
    .filter(({ user_ids }) => user_ids.length);

function hoursByMember(tasks: Task[]) {
  const ids = new Set(tasks.map(({ id }) => id));
  const sums = new Map<Id, { est_work_hours: number; work_hours: number }>();
  for (const row of data.workHours) {
    if (!ids.has(row.channel_id)) continue;
    const sum = sums.get(row.user_id) ?? { est_work_hours: 0, work_hours: 0 };
    sum.est_work_hours += row.est_work_hours ?? 0;
    sum.work_hours += row.work_hours ?? 0;
    sums.set(row.user_id, sum);
  }
  return sums;
}

route("GET /tasks/:t/statistics/departments/members", ({ userId, params }) => {
  const tasks = visibleTreeOf(userId, params.t);
  const people = peopleIn(tasks);
  return { member_count: people.length, department_members: departmentsWith(tasks[0]!, people) };
});

route("GET /tasks/:t/statistics/departments/work_hours", ({ userId, params }) => {
  const tasks = visibleTreeOf(userId, params.t);
  const hours = hoursByMember(tasks);
  return departmentsWith(tasks[0]!, [...hours.keys()]).map(({ id, name, user_ids }) => ({
    id,
    name,
    work_hours: user_ids.reduce((sum, user) => sum + hours.get(user)!.work_hours, 0),
  }));
});

route("GET /tasks/:t/statistics/members/work_hours", ({ userId, params }) => {
  const tasks = visibleTreeOf(userId, params.t);
  return [...hoursByMember(tasks)].flatMap(([id, hours]) => {
    const person = personOf(tasks[0]!.enterprise_id, id);
    return person ? [{ user_id: id, name: person.name, nickname: person.nickname, ...hours }] : [];
  });
});
