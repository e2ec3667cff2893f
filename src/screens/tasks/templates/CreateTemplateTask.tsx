import { useEffect, useRef, useState } from "react";
import { Platform, StyleSheet } from "react-native";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { makeTaskCreator } from "@/actions/work/makeTaskCreator";
import { createTaskTree } from "@/actions/work/taskChanges";
import { getInitTime } from "@/common/time";
import { useStableCallback } from "@/common/useStableCallback";
import { Type } from "@/constants/theme";
import { NameMaxLength } from "@/domain/taskViews";
import { alert } from "@/navigation/alert";
import { dismissAllModals, goToAssignScreen } from "@/navigation/helpers";
import { isOpen, type ScreenProps } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { TaskTemplate } from "@/records/tasks";
import { makeGetCollaborationDefaultDataField } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { DateSetting } from "@/ui/kit/forms/DateSetting";
import { getLengthLimit } from "@/ui/kit/forms/getLengthLimit";
import { toNumber } from "@/ui/kit/forms/numberBox";
import { NumberInput } from "@/ui/kit/forms/NumberInput";
import { SlotOptionSetting } from "@/ui/kit/forms/SlotOptionSetting";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { UnitLabelButton } from "@/ui/kit/forms/UnitLabelButton";
import { useForm } from "@/ui/kit/forms/useForm";
import { Page } from "@/ui/kit/pages/Page";
import { checkField } from "@/ui/task_fields/checkField";

import {
  getGoal,
  GoalRateModifier,
  GoalScaleModifier,
  modifyTree,
  TaskSubmitModifier,
  TemplateInitModifier,
  TimeShiftModifier,
  type TaskNode,
} from "./templateTree";

interface Values {
  name: string;
  beginAt: Date;
  endAt: Date;
  goal?: number;
  goalUnit?: string;
}

function makeInitialState(template: TaskTemplate) {
  const { beginAt, endAt } = getInitTime();
  const init = new TemplateInitModifier(getGoal(template.content), beginAt, endAt);
  const tree = modifyTree(template.content, init);
  const values: Values = {
    name: tree.name,
    beginAt: new Date(tree.begin_at!),
    endAt: new Date(tree.end_at!),
    goal: tree.props?.goal,
    goalUnit: tree.props?.goal_unit,
  };
  return { tree, values, memberIds: [...init.memberIds] };
}

/** Asks whether to apply a change of the root task to its subtasks too. */
const askToAdjustSubtasks = (what: string) =>
  new Promise<boolean>((resolve) =>
    alert(`修改${what}后，所有子任务的${what}是否同比例调整？`, "", [
      { text: "不调整", onPress: () => resolve(false) },
      { text: "调整", onPress: () => resolve(true) },
    ]),
  );

/** Returns the people who have left the company, or undefined when they cannot be loaded. */
const findFormerStaff =
  (memberIds: Id[]): Thunk<Promise<Set<Id> | undefined>> =>
  async (dispatch) => {
    const { data } = await dispatch(loadStaffViewsIfNeed(memberIds));
    if (!data) return void alert("出错了, 请稍后再试");
    return new Set(data.flatMap(({ user_id, delete_at }) => (delete_at ? user_id : [])));
  };

interface Props {
  templateTask: TaskTemplate;
}

/** Creates the tasks of a template. Only the root task can be edited beforehand. */
export default function CreateTemplateTask({ componentId, templateTask }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const userId = useSelector(getCurrentUserId);
  const [getField] = useState(makeGetCollaborationDefaultDataField);
  const goalField = useSelector((state) => getField(state, "goal"));
  const [{ tree: firstTree, values: firstValues, memberIds }] = useState(() =>
    makeInitialState(templateTask),
  );
  const [tree, setTree] = useState(firstTree);
  // The name of the template may be longer.
  const maxLength = Math.max(firstValues.name.length, NameMaxLength);
  const { values, isReady, isSending, leaveQuestion, change, field, submit } = useForm<Values>(
    firstValues,
    {
      name: (text) => (text.trim() ? getLengthLimit("名称", text, maxLength).problem : "请填写任务名称"),
    },
    ["name"],
  );
  useEffect(() => void dispatch(findFormerStaff(memberIds)), [dispatch, memberIds]);

  // On phones, the date picker takes the focus from the goal, which can change the tree while the picker is open.
  const changeBegin = useStableCallback(async (beginAt: Date) => {
    const difference = +beginAt - +values.beginAt;
    if (difference && (await askToAdjustSubtasks("时间"))) {
      const shifted = modifyTree(tree, new TimeShiftModifier(difference));
      setTree(shifted);
      change("endAt", new Date(shifted.end_at!));
    }
    change("beginAt", beginAt);
  });

  /** The goal as typed. `values.goal` follows on blur, which a press on "确定" does not cause on phones. */
  const [typedGoal, setTypedGoal] = useState(values.goal);
  const goalError = goalField && typedGoal ? checkField(goalField, typedGoal) : undefined;
  const isAsking = useRef(false);
  const changeGoal = async (goal: number | undefined) => {
    if (goal === values.goal || goalError || isAsking.current) return;
    isAsking.current = true;
    // The field that was clicked gets the focus first, and gets it back after the question.
    if (Platform.OS === "web") await new Promise((resolve) => setTimeout(resolve));
    // The click may also have closed the screen.
    if (!isOpen(componentId)) return;
    const adjustsSubtasks = await askToAdjustSubtasks("目标值");
    isAsking.current = false;
    setTree(
      adjustsSubtasks
        ? modifyTree(tree, new GoalScaleModifier(goal))
        : modifyTree({ ...tree, props: { ...tree.props, goal } }, new GoalRateModifier(goal)),
    );
    change("goal", goal);
  };

  const [createTree] = useState(() => makeTaskCreator(createTaskTree));
  const create = useGuardedPress(() => {
    if (typedGoal !== values.goal) return void changeGoal(typedGoal);
    void submit(async ({ name, beginAt, endAt, goal, goalUnit }) => {
      const staffDeleted = await dispatch(findFormerStaff(memberIds));
      if (!staffDeleted) return;
      const root: TaskNode = {
        ...tree,
        source_id: String(templateTask.id),
        source_type: "Template",
        name,
        begin_at: +beginAt,
        end_at: +endAt,
        props: { ...tree.props, goal, goal_unit: goalUnit },
      };
      const task = modifyTree(root, new TaskSubmitModifier(userId, staffDeleted));
      const { data, error } = await dispatch(createTree({ task }));
      if (error?.isOutdated) return;
      if (!data) return alert("创建失败");
      // The user may have left the screen in the meantime.
      if (!isOpen(componentId)) return;
      await dismissAllModals();
      goToAssignScreen("TaskTreeDetail", { taskId: data.id });
    });
  });

  return (
    <Page
      title="创建任务"
      leaveQuestion={leaveQuestion}
      right={<ClickableText clickable={isReady && !goalError} processing={isSending} pressFunc={create} />}
    >
      <FormScrollView>
        <TextSetting
          label="名称"
          maxLength={maxLength}
          placeholder="请填写任务名称（必填）"
          {...field("name")}
        />
        <DateSetting
          label="开始时间"
          optional
          settingMode="datetime"
          placeholder="请选择开始时间"
          {...field("beginAt")}
          onChange={(_, date) => void changeBegin(date)}
        />
        <DateSetting
          label="截止时间"
          optional
          settingMode="datetime"
          placeholder="请选择截止时间"
          {...field("endAt")}
        />
        {goalField && (
          <SlotOptionSetting
            label={goalField.name}
            optional
            errorText={goalError}
            renderLeft={
              <NumberInput
                aria-label={goalField.name}
                value={values.goal === undefined ? "" : String(values.goal)}
                onEdit={(text) => setTypedGoal(toNumber(text))}
                callback={(isNumber, goal) => void changeGoal(isNumber ? goal : undefined)}
                precision={3}
                limit={Infinity}
                style={styles.goal}
              />
            }
            renderRight={
              <UnitLabelButton
                type="GoalUnit"
                unit={values.goalUnit}
                modifyUnit={(unit) => change("goalUnit", unit)}
                showArrowIcon
              />
            }
          />
        )}
        <Text style={styles.note}>根据模板新建仅支持修改根任务的详情</Text>
      </FormScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  goal: { flexGrow: 1, textAlign: "left", fontSize: 16 },
  note: { ...Type.note, marginHorizontal: 16, marginTop: 8 },
});
