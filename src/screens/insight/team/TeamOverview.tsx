import { useState } from "react";

import type { TeamTaskCounts } from "@/client/routes/work";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";

import type { FilterField, TeamFilter } from "./teamFilter";
import { TeamStatusTabs } from "./TeamStatusTabs";
import { TeamTaskTable } from "./TeamTaskTable";
import { TeamView } from "./TeamView";

const fields: FilterField[] = ["members", "timeRange", "role"];

/** Shows how many tasks the user's team has, and lists them. */
export default function TeamOverview() {
  return <TeamView fields={fields}>{(filter, loads) => <Content {...filter} loads={loads} />}</TeamView>;
}

function Content({ members, timeRange, role, loads }: TeamFilter & { loads: number }) {
  const [status, setStatus] = useState<keyof TeamTaskCounts>("total");
  if (!members) return <NoDataPlaceholder />;
  const people = { memberIds: members.ids, timeRange, role, loads };
  return (
    <>
      {members.ids.length > 0 && <TeamStatusTabs {...people} status={status} onTabSelected={setStatus} />}
      <TeamTaskTable {...people} status={status} />
    </>
  );
}
