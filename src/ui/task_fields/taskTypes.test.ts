import type { DataMeta } from "@/records/definitions";

import { getTypeOptions } from "./taskTypes";

test("recently used types come first, then tasks before projects, the newest first", () => {
  const types: [string, DataMeta["module"], number][] = [
    ["Project", "Projects", 5],
    ["Task", "Tasks", 1],
    ["Bug", "Tasks", 3],
    ["Visit", "Tasks", 2],
  ];
  const dataMetas = Object.fromEntries(
    types.map(([type, module, create_at]) => [type, { type, module, create_at } as DataMeta]),
  );
  const order = getTypeOptions(dataMetas, ["Gone", "Task"]).map(({ value }) => value);
  expect(order).toEqual(["Task", "Bug", "Visit", "Project"]);
});
