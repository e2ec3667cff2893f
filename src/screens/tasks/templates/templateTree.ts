/** Converts the tree of a template to tasks. The template itself is never changed. */
import type { Id, Ms } from "@/records/common";
import type { TemplateNode } from "@/records/tasks";

export interface TaskNode extends Omit<TemplateNode, "children"> {
  props?: { goal?: number; goal_unit?: string; goal_value?: number; [field: string]: unknown };
  admin_ids?: Id[];
  participant_ids?: Id[];
  children?: TaskNode[];
  /** The goal as a fraction of the root's goal. */
  goal_rate?: number;
  source_id?: string;
  source_type?: "Template";
}

interface TemplateNodeModifier {
  modify: (node: TaskNode) => TaskNode;
}

/** Returns a copy of the tree in which the modifier has changed every node. */
export function modifyTree(node: TaskNode, modifier: TemplateNodeModifier): TaskNode {
  const modified = modifier.modify(node);
  const { children } = modified;
  return children
    ? { ...modified, children: children.map((child) => modifyTree(child, modifier)) }
    : modified;
}

export const getGoal = (node: TaskNode) => node.goal ?? node.props?.goal;

/** Converts the nodes of a template to tasks, and collects the people whom the nodes name. */
export class TemplateInitModifier implements TemplateNodeModifier {
  readonly memberIds = new Set<Id>();

  constructor(
    private readonly rootGoal: number | undefined,
    private readonly beginAt: Ms,
    private readonly endAt: Ms,
  ) {}

  modify({ admin_member_id, member_ids, ...node }: TaskNode): TaskNode {
    const goal = getGoal(node);
    const admin_ids = admin_member_id ? [admin_member_id] : node.admin_ids;
    const participant_ids = member_ids ?? node.participant_ids;
    const idLists = [node.admin_ids, admin_ids, node.participant_ids, participant_ids];
    for (const id of idLists.flatMap((ids) => ids ?? [])) this.memberIds.add(id);
    return {
      ...withProps(node),
      begin_at: node.begin_at || this.beginAt,
      end_at: node.end_at || this.endAt,
      ...(this.rootGoal && goal && { goal_rate: goal / this.rootGoal }),
      ...(admin_ids && { admin_ids }),
      ...(participant_ids && { participant_ids }),
    };
  }
}

function withProps(node: TaskNode): TaskNode {
  if (node.props) return { ...node, props: { ...node.props } };
  const { goal, goal_unit, goal_value, ...rest } = node;
  return { ...rest, props: { goal, goal_unit, goal_value } };
}

export class TimeShiftModifier implements TemplateNodeModifier {
  constructor(private readonly difference: Ms) {}

  modify(node: TaskNode): TaskNode {
    const { begin_at = 0, end_at = 0 } = node;
    return { ...node, begin_at: begin_at + this.difference, end_at: end_at + this.difference };
  }
}

/** Keeps the goals, and recalculates their fractions of the root's new goal. */
export class GoalRateModifier implements TemplateNodeModifier {
  constructor(private readonly rootGoal: number | undefined) {}

  modify(node: TaskNode): TaskNode {
    const goal = node.props?.goal;
    return goal && this.rootGoal ? { ...node, goal_rate: goal / this.rootGoal } : node;
  }
}

const round = (value: number) => Number(value.toFixed(3));

/** Keeps the fractions, and recalculates the goals from the root's new goal. */
export class GoalScaleModifier implements TemplateNodeModifier {
  constructor(private readonly rootGoal = 0) {}

  modify(node: TaskNode): TaskNode {
    const { goal_rate: rate, props } = node;
    return rate ? { ...node, props: { ...props, goal: round(rate * this.rootGoal) } } : node;
  }
}

/** Removes people who have left the company. When no admin remains, the current user becomes the admin. */
export class TaskSubmitModifier implements TemplateNodeModifier {
  constructor(
    private readonly currentUserId: Id,
    private readonly staffDeleted: ReadonlySet<Id>,
  ) {}

  modify({ goal_rate: _, ...node }: TaskNode): TaskNode {
    const withoutDeleted = (ids: Id[] | null | undefined) =>
      (ids ?? []).filter((id) => !this.staffDeleted.has(id));
    const remaining = withoutDeleted(node.admin_ids);
    const admin_ids = remaining.length ? remaining : [this.currentUserId];
    const participant_ids = withoutDeleted(node.participant_ids);
    const isMember = ({ user_id }: { user_id: Id }) => [...admin_ids, ...participant_ids].includes(user_id);
    return {
      ...node,
      admin_ids,
      ...(node.participant_ids && { participant_ids }),
      ...(node.member_work_hours && { member_work_hours: node.member_work_hours.filter(isMember) }),
    };
  }
}
