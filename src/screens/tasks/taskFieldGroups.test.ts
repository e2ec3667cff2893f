import type { DataMeta } from "@/records/definitions";

import { getTaskFieldGroups } from "./taskFieldGroups";

test("basic fields have a fixed order, and custom fields follow the goal", () => {
  const fields = [
    { id: "version" },
    { id: "id", systemic: true },
    { id: "type", basic: true },
    { id: "goal_value" },
    { id: "purpose", basic: true },
    { id: "goal" },
    { id: "status_ex", systemic: true },
    { id: "name", basic: true },
  ];
  const { basic, custom } = getTaskFieldGroups({ fields } as DataMeta);
  expect(basic.map(({ id }) => id)).toEqual(["name", "status_ex", "purpose", "type"]);
  expect(custom.map(({ id }) => id)).toEqual(["goal", "goal_value", "version"]);
  expect(getTaskFieldGroups(undefined)).toEqual({ basic: [], custom: [] });
});
