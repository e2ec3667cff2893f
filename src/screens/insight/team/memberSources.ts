import type { TaskViewRange } from "@/client/routes/progress";
import {
  DEPARTMENT_KEY,
  getUserIdsFromDepartmentTree,
  jointlyTreesCheck,
  pickEffectiveMemberIdsFromDepartment,
  STAFF_KEY,
  trackCount,
} from "@/domain/departmentTree";
import { getFullNameOfStaff } from "@/domain/staffNames";
import type { ById, Id } from "@/records/common";
import type { DepartmentView, StaffView } from "@/records/organisation";

import type { MemberChoice, MemberSource } from "./teamFilter";

/** A department or another group, with all its people in `member_ids`. */
export type TeamNode = Pick<DepartmentView, "id" | "parent_id" | "name" | "member_ids"> & {
  children: TeamNode[];
};

/** The people who can be chosen, by source. */
export type MemberSources = Record<MemberSource, TeamNode[]>;

type ServerNode = Pick<DepartmentView, "id" | "parent_id" | "name"> & Partial<DepartmentView>;

function toNode(serverNode: ServerNode, excludedId?: Id): TeamNode {
  const { id, parent_id, name, children } = serverNode;
  // The manager comes last.
  const people = pickEffectiveMemberIdsFromDepartment({ ...serverNode, roles_map: {} });
  const member_ids = [
    ...new Set([...people, ...(serverNode.roles_map?.Manager ? [serverNode.roles_map.Manager] : [])]),
  ];
  return {
    id,
    parent_id,
    name,
    member_ids: member_ids.filter((userId) => userId !== excludedId),
    children: (children ?? []).map((child) => toNode(child, excludedId)),
  };
}

/** Converts the response to member sources. The user is left out of the departments. */
export const makeSources = (
  { subordinate, range, departments }: TaskViewRange,
  userId: Id,
): MemberSources => ({
  subordinates: subordinate ? [toNode(subordinate)] : [],
  ranges: range ? [toNode(range)] : [],
  departments: (departments ?? []).map((department) => toNode(department, userId)),
});

/**
 * Returns the chosen people without those who have left, because the service refuses questions about them. Without a
 * choice, returns the user's subordinates, or the people whose work the user may see.
 */
export function getValidChoice(sources: MemberSources, choice?: MemberChoice): MemberChoice | undefined {
  const { subordinates, ranges } = sources;
  if (choice) {
    const known = new Set(sources[choice.source].flatMap(getUserIdsFromDepartmentTree));
    return { ...choice, ids: choice.ids.filter((id) => known.has(id)) };
  }
  if (subordinates[0]) return { source: "subordinates", ids: subordinates[0].member_ids };
  return ranges[0] && { source: "ranges", ids: ranges[0].member_ids };
}

/** If there are more people than this, a tap on a department selects only its direct members. */
const MEMBER_LIMIT = 200;
export const isLimited = ({ departments }: MemberSources) => trackCount(departments) > MEMBER_LIMIT;

type Mark = "all" | "some" | "none";

export interface TrackRow {
  /** Unique across all sources. */
  key: string;
  source: MemberSource;
  title: string;
  indent: number;
  mark: Mark;
  /** Set for people. */
  userId?: Id;
  /** Set for departments. `isExpanded` is undefined when a department is empty. */
  node?: TeamNode;
  isExpanded?: boolean;
}

/** Returns the rows of one source. An expanded department is followed by its subdepartments, and then by its people. */
export function trackPackage(
  source: MemberSource,
  nodes: readonly TeamNode[],
  staffs: ById<StaffView>,
  expandedKeys: ReadonlySet<string>,
  choice: MemberChoice | undefined,
): TrackRow[] {
  const chosen = new Set(choice?.source === source ? choice.ids : []);
  const { checked, halfChecked } = jointlyTreesCheck([...nodes], chosen);
  const [all, some] = [new Set(checked), new Set(halfChecked)];
  const rows: TrackRow[] = [];
  const visit = (node: TeamNode, indent: number) => {
    const key = `${DEPARTMENT_KEY}/${node.id}/${node.parent_id}-${node.name}`;
    const isExpandable = node.children.length > 0 || node.member_ids.length > 0;
    const rowKey = `${source}/${key}`;
    const isExpanded = isExpandable ? expandedKeys.has(rowKey) : undefined;
    const mark = all.has(key) ? "all" : some.has(key) ? "some" : "none";
    rows.push({ key: rowKey, source, title: node.name, indent, mark, node, isExpanded });
    if (!isExpanded) return;
    for (const child of node.children) visit(child, indent + 1);
    for (const userId of node.member_ids)
      rows.push({
        key: `${source}/${STAFF_KEY}/${userId}/${node.id}`,
        source,
        title: getFullNameOfStaff(staffs[userId]) || "-",
        indent: indent + 1,
        mark: chosen.has(userId) ? "all" : "none",
        userId,
      });
  };
  for (const node of nodes) visit(node, 0);
  return rows;
}

/** Returns the choice after a tap on a row. People chosen from another source are deselected. */
export function chooseRow(
  { source, mark, userId, node }: TrackRow,
  choice: MemberChoice | undefined,
  isLimited: boolean,
): MemberChoice {
  const ids = userId ? [userId] : isLimited ? node!.member_ids : getUserIdsFromDepartmentTree(node!);
  const chosen = new Set(choice?.source === source ? choice.ids : []);
  for (const id of ids) {
    if (mark === "all") chosen.delete(id);
    else chosen.add(id);
  }
  return { source, ids: [...chosen] };
}
