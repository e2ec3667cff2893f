import { Pressable, StyleSheet, View } from "react-native";

import { searchTasks } from "@/actions/messaging/search";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { loadSelectParentTaskList } from "@/actions/work/taskListPages";
import type { Result } from "@/common/result";
import { Colors, ElementColors } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import { duplicateArray } from "@/store/dataHelpers";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskMemberIds } from "@/store/tasks/rules";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { TaskTypeIcon } from "@/ui/kit/icons/TaskTypeIcon";
import { usePages } from "@/ui/kit/pages/usePages";
import { RadioIcon } from "@/ui/kit/rows/RadioIcon";
import { createTaskByForm } from "@/ui/tasks/createTaskByForm";
import { TaskTreeItem } from "@/ui/tasks/TaskTreeItem";

import { ChannelPicker, SEARCH_PAGE } from "./ChannelPicker";

export type ChosenTask = Task & { memberIds: Id[] };

interface Props {
  /** The current parents, if a parent is to be chosen. When omitted, the user can search for any task. */
  chosen?: readonly Task[];
  isExcluded?: (task: Task) => boolean;
  /** Receives a single task. */
  answer: Answer<ChosenTask[]>;
}

const OPEN_STATUSES = ["Init", "InProgress"] as const;

/** Lets the user choose a task, either as the parent of another task or to copy its people. */
export default function SelectTask({ chosen, isExcluded, answer }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const isForParent = !!chosen;
  /** Also loads the people whose names the rows show. */
  const withPeople = async (loading: Promise<Result<Task[]>>) => {
    const loaded = await loading;
    const ids = duplicateArray(loaded.data?.flatMap(getMemberIds) ?? []);
    if (ids.length) void dispatch(loadStaffViewsIfNeed(ids));
    return loaded;
  };
  const recent = usePages(isForParent ? "recent" : null, (_, loadedTasks: readonly Task[]) =>
    withPeople(dispatch(loadSelectParentTaskList(loadedTasks.length))),
  );

  const isParent = ({ id }: Task) => !!chosen?.some((parent) => parent.id === id);
  const others = recent.items?.filter((task) => !isParent(task));
  return (
    <ChannelPicker<Task, Task>
      title="选择上级"
      label="最近"
      recent={{ ...recent, items: isForParent ? (others ? [...chosen, ...others] : null) : [] }}
      search={(term, start) =>
        withPeople(
          dispatch(
            searchTasks({
              term,
              start,
              count: SEARCH_PAGE,
              ...(isForParent && { statuses: [...OPEN_STATUSES], with_members: true }),
            }),
          ),
        )
      }
      isExcluded={(task) => !isParent(task) && !!isExcluded?.(task)}
      renderRow={({ channel, choose }) => (
        <TaskRow task={channel} isChosen={isParent(channel)} choose={choose} />
      )}
      create={isForParent ? () => dispatch(createTaskByForm({})) : undefined}
      right={
        !isForParent && <ClickableText clickable text="确定" pressFunc={() => alert("必须选择一个任务")} />
      }
      answer={{
        ...answer,
        submit: (tasks) => answer.submit(tasks.map((task) => ({ ...task, memberIds: getMemberIds(task) }))),
      }}
    />
  );
}

const getMemberIds = (task: Task): Id[] =>
  task.members?.map(({ user_id }) => user_id) ?? getTaskMemberIds(task, true) ?? [];

interface RowProps {
  task: Task;
  isChosen: boolean;
  choose: () => void;
}

function TaskRow({ task, isChosen, choose }: RowProps) {
  const icon = useSelector((state) => getCollaborationDataMetaByKey(state, task.type)?.icon);
  return (
    <View style={styles.row}>
      <Pressable accessible={false} tabIndex={-1} style={styles.icons} onPress={choose}>
        <RadioIcon selected={isChosen} />
        <TaskTypeIcon name={icon ?? ""} size={20} color={ElementColors.task} />
      </Pressable>
      <View style={styles.task}>
        <TaskTreeItem childNodeDisabled id={task.id} defaultTask={task} onPressItem={choose} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "stretch",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
  icons: { paddingLeft: 12, flexDirection: "row", alignItems: "center", gap: 10 },
  task: { flex: 1 },
});
