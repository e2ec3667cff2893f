import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from "react";
import { Pressable, type ScrollViewInstance, StyleSheet, View } from "react-native";

import { loadLruItems } from "@/actions/messaging/lruItems";
import type { NewTask } from "@/actions/work/makeTaskCreator";
import { loadTasksIfNeed } from "@/actions/work/tasks";
import { joinLines } from "@/common/characters";
import { Colors, Type } from "@/constants/theme";
import { defaultDatameta } from "@/domain/defaultDatameta";
import type { Answer } from "@/navigation/askFor";
import { showOperateResult } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";
import { hasScreenKeyboard } from "@/platform/textEntry";
import type { Id } from "@/records/common";
import type { DataField, DataMeta } from "@/records/definitions";
import type { Task } from "@/records/tasks";
import { getCollaborationDataMetas, getExistDataMetas } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskById } from "@/store/tasks/selectors";
import { getCurrentCriteriaKey } from "@/store/views/selectors";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Page } from "@/ui/kit/pages/Page";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { makeTaskDraft } from "@/ui/task_fields/makeTaskDraft";
import { ParentFieldEditor } from "@/ui/task_fields/ParentFieldEditor";
import { hasEditor, TaskField } from "@/ui/task_fields/TaskField";
import { TaskTypeFieldEditor } from "@/ui/task_fields/TaskTypeFieldEditor";
import { useTaskValue } from "@/ui/task_fields/taskValues";

interface Props {
  /** The initial values of the task. Their fields are shown first. */
  defaultTask?: Partial<Task>;
  name?: string;
  parentId?: Id;
  /** The values that were entered before but could not be sent. */
  entered?: NewTask;
  answer: Answer<NewTask>;
}

const typeField = defaultDatameta.type();
const ownIds = ["name", "type"];
const noDefaults = {};

const isProjectType = (dataMeta: DataMeta | undefined) => dataMeta?.module === "Projects";

/** The form for a new task or project. The code that opened the form sends the request. */
export default function CreateTask(props: ScreenProps<Props>) {
  const { defaultTask = noDefaults, name, parentId, entered, answer } = props;
  const [draft] = useState(() => {
    // The name may come from a message with several lines, but the name of a task has only one.
    const line = name && joinLines(name);
    return makeTaskDraft(entered?.task ?? { name: line, ...defaultTask, type: undefined });
  });
  const [parentIds, setParentIds] = useState(entered?.parent_ids ?? (parentId ? [parentId] : []));
  const [isExpanded, setExpanded] = useState(!!entered);

  const allDataMetas = useSelector(getCollaborationDataMetas);
  const dataMetas = useMemo(() => getExistDataMetas(allDataMetas), [allDataMetas]);
  const lruTypes = useLruTypes();
  const listKey = useSelector(getCurrentCriteriaKey) ?? "";
  const type = useTaskValue(draft, (task) => task?.type);
  // A task with a parent cannot be a project, even when the list of projects is open.
  const isOffered = (key: string) => !!dataMetas?.[key] && !(parentId && isProjectType(dataMetas[key]));
  const firstType = isOffered(listKey) ? listKey : lruTypes && (lruTypes.find(isOffered) ?? "Task");
  useEffect(() => {
    if (!type && firstType) void draft.change(typeField, firstType);
  }, [draft, type, firstType]);

  const dataMeta = dataMetas?.[type ?? "Task"];
  const isProject = isProjectType(dataMeta);
  const kind = isProject ? "项目" : "任务";
  if (isProject && parentIds.length) setParentIds([]);

  const fields = useMemo(() => {
    const ownFields = dataMeta?.fields.filter(({ id }) => id !== "type") ?? [defaultDatameta.name()];
    const firstIds = new Set([...ownIds, ...Object.keys(defaultTask)]);
    const all = [...ownFields, typeField];
    const first = [...firstIds].flatMap((id) => all.find((field) => field.id === id) ?? []);
    const further = ownFields.filter(
      // A required field without an editor would always prevent saving.
      (field) => !field.systemic && !ownIds.includes(field.id) && hasEditor(field),
    );
    return { first, further, all: [...new Set([...first, ...further])] };
  }, [dataMeta, defaultTask]);
  const hasErrors = useSyncExternalStore(draft.subscribe, () => draft.hasErrors(fields.all));
  const hasHiddenErrors = useSyncExternalStore(draft.subscribe, () => draft.hasErrors(fields.further));

  const scroll = useRef<ScrollViewInstance>(null);
  const fieldOffsets = useRef(new Map<string, number>());
  const save = useGuardedPress(() => {
    const task = draft.finish(fields.all);
    // The type may be missing while the recently used types are still loading.
    if (task) return answer.submit({ task: { ...task, type: task.type ?? "Task" }, parent_ids: parentIds });
    const invalidField = fields.all.find(({ id }) => draft.getError(id));
    const y = invalidField && fieldOffsets.current.get(invalidField.id);
    if (y !== undefined) scroll.current?.scrollTo({ y });
  });

  const renderField = (field: DataField) => (
    <View
      key={field.id}
      onLayout={({ nativeEvent }) => fieldOffsets.current.set(field.id, nativeEvent.layout.y)}
    >
      {field === typeField ? (
        <TaskTypeFieldEditor field={field} values={draft} vertical lruTypes={lruTypes} />
      ) : (
        <TaskField
          field={field}
          values={draft}
          parentId={parentIds[0]}
          vertical
          autoFocus={field.id === "name" && !hasScreenKeyboard()}
        />
      )}
    </View>
  );
  const parentRow = !isProject && <Parent ids={parentIds} onChange={setParentIds} />;
  return (
    <Page
      title={`新建${kind}`}
      backText="取消"
      right={<ClickableText text="保存" clickable={!hasErrors} pressFunc={save} />}
      leaveQuestion={{ title: `放弃新建${kind}吗?` }}
    >
      <FormScrollView ref={scroll} contentContainerStyle={styles.form}>
        {fields.first.map(renderField)}
        {parentId && parentRow}
        {isExpanded ? (
          <>
            <View style={styles.gap} />
            {!parentId && parentRow}
            {fields.further.map(renderField)}
          </>
        ) : (
          <Pressable accessibilityRole="button" onPress={() => setExpanded(true)} style={styles.more}>
            <Text style={[styles.moreText, hasHiddenErrors && styles.wrong]}>更多</Text>
            <IconFont name="down" size={14} color={hasHiddenErrors ? Colors.danger : Colors.primary} />
          </Pressable>
        )}
      </FormScrollView>
    </Page>
  );
}

/** Returns the recently used types, or undefined until they are loaded. */
function useLruTypes() {
  const dispatch = useDispatch();
  const [types, setTypes] = useState<string[]>();
  useEffect(() => {
    void dispatch(loadLruItems("TaskType", 5)).then(({ data = [] }) => setTypes(data));
  }, [dispatch]);
  return types;
}

function Parent({ ids, onChange }: { ids: Id[]; onChange: (ids: Id[]) => void }) {
  const dispatch = useDispatch();
  const [id] = ids;
  const parent = useSelector((state) => (id ? getTaskById(state, id) : undefined));
  const load = async () => {
    const result = await dispatch(loadTasksIfNeed(ids));
    if (result.data?.length === 0) {
      // The service refuses a task whose parent has been deleted.
      onChange([]);
      void showOperateResult(false, "上级已被删除");
    }
    return result;
  };
  useLoadMissing(!!id && !parent, load, id);
  return (
    <ParentFieldEditor
      vertical
      parents={parent ? [parent] : []}
      handleModifyParent={(chosen) => onChange(chosen.id === id ? [] : [chosen.id])}
    />
  );
}

const styles = StyleSheet.create({
  form: { paddingBottom: 24 },
  gap: { height: 8, backgroundColor: Colors.panel },
  more: {
    alignSelf: "center",
    paddingHorizontal: 24,
    paddingVertical: 12,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
  },
  moreText: { ...Type.body, color: Colors.primary },
  wrong: { color: Colors.danger },
});
