/** What people have estimated and spent on the tasks of the demo data. */
import { data, nextNumber } from "../core/data";

const estimates = [16, 6, 24, null, 40, 10];

/** Adds hours for everybody who works on a task that has dates but no hours yet. A few people have no estimate. */
export function seedHours(): void {
  const channelsWithHours = new Set(data.workHours.map((row) => row.channel_id));
  let count = 0;
  for (const {
    id,
    module,
    status,
    progress,
    begin_at,
    end_at,
    admin_ids,
    participant_ids,
  } of data.tasks.values()) {
    if (channelsWithHours.has(id) || module === "Projects" || !begin_at || !end_at) continue;
    for (const user_id of new Set([...admin_ids, ...participant_ids])) {
      const est_work_hours = estimates[count++ % estimates.length]!;
      const spent = status === "Init" ? 0 : Math.round(((est_work_hours ?? 8) * (progress + 15)) / 100);
      data.workHours.push({
        id: nextNumber("workHours"),
        channel_id: id,
        user_id,
        est_work_hours,
        work_hours: spent || null,
      });
    }
  }
}
