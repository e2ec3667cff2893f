import {
  GoalRateModifier,
  GoalScaleModifier,
  modifyTree,
  TaskSubmitModifier,
  TemplateInitModifier,
  TimeShiftModifier,
  type TaskNode,
} from "./templateTree";

const [beginAt, endAt] = [100, 200];
const init = (node: TaskNode, goal = node.goal) => {
  const modifier = new TemplateInitModifier(goal, beginAt, endAt);
  return { tree: modifyTree(node, modifier), memberIds: [...modifier.memberIds] };
};

test("a template's nodes become tasks without changing the template", () => {
  const template: TaskNode = {
    name: "top",
    goal: 100,
    goal_unit: "次",
    admin_member_id: "a",
    admin_ids: ["old"],
    member_ids: ["b"],
    children: [
      { name: "child", begin_at: 5, end_at: 0, props: { goal: 30, own: 1 }, participant_ids: ["c"] },
    ],
  };
  const before = structuredClone(template);
  const { tree, memberIds } = init(template);
  expect(template).toEqual(before);
  expect(tree).toEqual({
    name: "top",
    begin_at: beginAt,
    end_at: endAt,
    goal_rate: 1,
    props: { goal: 100, goal_unit: "次" },
    admin_ids: ["a"],
    participant_ids: ["b"],
    children: [
      {
        name: "child",
        begin_at: 5,
        end_at: endAt,
        goal_rate: 0.3,
        props: { goal: 30, own: 1 },
        participant_ids: ["c"],
      },
    ],
  });
  expect(memberIds.sort()).toEqual(["a", "b", "c", "old"]);

  const shifted = modifyTree(tree, new TimeShiftModifier(7));
  expect([shifted.begin_at, shifted.children![0]!.begin_at]).toEqual([107, 12]);
});

test.each<
  [string, root: number | undefined, child: number, (GoalRateModifier | GoalScaleModifier)[], unknown]
>([
  ["is scaled with it", 100, 30, [new GoalScaleModifier(50)], 15],
  [
    "stays, then is scaled by its new fraction",
    100,
    30,
    [new GoalRateModifier(50), new GoalScaleModifier(100)],
    60,
  ],
  ["is rounded", 3, 1, [new GoalScaleModifier(10)], 3.333],
  ["stays if there was no main goal", undefined, 30, [new GoalScaleModifier(50)], 30],
  ["becomes 0 when that is cleared", 100, 30, [new GoalScaleModifier(undefined)], 0],
  [
    "keeps its fraction when that is cleared and set again",
    100,
    30,
    [new GoalRateModifier(undefined), new GoalScaleModifier(50)],
    15,
  ],
])("the goal of a subtask depends on the main goal: it %s", (_, goal, childGoal, modifiers, expected) => {
  const { tree } = init({ name: "", goal, children: [{ name: "", goal: childGoal }] });
  const changed = modifiers.reduce<TaskNode>(modifyTree, tree);
  expect(changed.children![0]!.props!.goal).toBe(expected);
});

test("a submitted task has no members who have left, and always has an admin", () => {
  const submit = (node: Partial<TaskNode>) =>
    new TaskSubmitModifier("me", new Set(["gone"])).modify({ name: "", goal_rate: 1, ...node });
  const hours = (user_id: string) => ({ user_id, est_work_hours: 1 });
  expect(
    submit({
      admin_ids: ["gone"],
      participant_ids: ["b", "gone"],
      member_work_hours: ["b", "gone", "other"].map(hours),
    }),
  ).toEqual({ name: "", admin_ids: ["me"], participant_ids: ["b"], member_work_hours: [hours("b")] });
  expect(submit({ admin_ids: ["a", "gone"] })).toEqual({ name: "", admin_ids: ["a"] });
  for (const nobody of [{}, { admin_ids: null as never }])
    expect(submit(nobody)).toEqual({ name: "", admin_ids: ["me"] });
});
