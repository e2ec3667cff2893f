import { useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadTaskTree } from "@/actions/work/tasks";
import { Colors, Type } from "@/constants/theme";
import { defaultDatameta } from "@/domain/defaultDatameta";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { DataField } from "@/records/definitions";
import type { Task } from "@/records/tasks";
import { getCollaborationDataMetaByKey } from "@/store/data_metas/selectors";
import { useDispatch, useSelector, useStore } from "@/store/hooks";
import { getTaskOperationPermission } from "@/store/tasks/members";
import { getTaskById, makeGetCompletedTaskTreeById } from "@/store/tasks/selectors";
import { TipOffButton } from "@/ui/kit/buttons/TipOffButton";
import { isCustomField } from "@/ui/kit/forms/dataFields";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { ChannelDisturbSwitch } from "@/ui/kit/rows/ChannelDisturbSwitch";
import { TaskField } from "@/ui/task_fields/TaskField";
import { TaskDetailsLoader } from "@/ui/tasks/TaskDetailsLoader";

import { makeStoredTaskValues } from "./storedTaskValues";
import { getTaskFieldGroups } from "./taskFieldGroups";
import { TaskParentRow } from "./TaskParentRow";

interface Props {
  /** The id of the channel, which is also the id of the task. */
  channelId: Id;
}

/** Shows all fields of a task. Users can edit the fields for which they have permission. */
export default function TaskDetail({ channelId: taskId }: Props) {
  const dispatch = useDispatch();
  const task = useSelector((state) => getTaskById(state, taskId));
  const [getTree] = useState(makeGetCompletedTaskTreeById);
  const isLoaded = useSelector((state) => !!getTree(state, taskId));
  const { status, retry } = useLoadMissing(!isLoaded, () => dispatch(loadTaskTree(taskId)), taskId);

  if (task) return <Details key={taskId} task={task} />;
  return status === "failed" ? <LoadFailed onRetry={retry} /> : <CenteredLoading />;
}

const systemFields = [
  defaultDatameta.id("任务ID"),
  defaultDatameta.creatorId(),
  defaultDatameta.createAt("创建于"),
  defaultDatameta.finishAt("结束于"),
];

function Details({ task: { id, type, module } }: { task: Task }) {
  const store = useStore();
  const [values] = useState(() => makeStoredTaskValues(store, id));
  const dataMeta = useSelector((state) => getCollaborationDataMetaByKey(state, type ?? ""));
  const { basic, custom } = useMemo(() => getTaskFieldGroups(dataMeta), [dataMeta]);
  const { fieldsWritable } = useSelector((state) => getTaskOperationPermission(state, id));
  const [taskIds] = useState([id]);

  const canWrite = (field: DataField) =>
    // A custom status of the company is changed elsewhere.
    !!fieldsWritable[field.id] && !(isCustomField(field) && field.form_type === "Status");
  const renderField = (field: DataField) => (
    <TaskField key={field.id} field={field} values={values} disabled={!canWrite(field)} />
  );
  return (
    <FormScrollView style={styles.page}>
      <TaskDetailsLoader taskIds={taskIds} />
      {module !== "Projects" && (
        <View style={styles.group}>
          <TaskParentRow taskId={id} />
        </View>
      )}
      <View style={styles.group}>{basic.map(renderField)}</View>
      <Text style={styles.heading}>自定义属性</Text>
      <View style={[styles.group, styles.custom]}>{custom.map(renderField)}</View>
      <ChannelDisturbSwitch channelId={id} />
      <View style={[styles.group, styles.system]}>
        {systemFields.map((field) => (
          <TaskField key={field.id} field={field} values={values} preview />
        ))}
      </View>
      <TipOffButton />
    </FormScrollView>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: Colors.panel },
  group: { marginTop: 8, paddingLeft: 16, backgroundColor: Colors.surface },
  heading: { ...Type.note, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8 },
  custom: { marginTop: 0, minHeight: 16 },
  system: { paddingVertical: 8 },
});
