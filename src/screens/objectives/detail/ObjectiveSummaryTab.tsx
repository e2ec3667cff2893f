import { useEffect, useState, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { loadAndCacheObjectiveExprRefs, loadObjectiveChildren } from "@/actions/work/objectives";
import { loadTaskTree } from "@/actions/work/tasks";
import { Colors, ElementColors } from "@/constants/theme";
import { getSingleNames } from "@/domain/staffNames";
import { alert } from "@/navigation/alert";
import { goToScreenObjectiveDetail, goToScreenTaskDetail } from "@/navigation/helpers";
import { makeSameScreenCheck } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { getChannelRelationsByParentId } from "@/store/channels/selectors";
import { combineArrays, duplicateArray, getResultFromMapByIds } from "@/store/dataHelpers";
import { useDispatch, useSelector } from "@/store/hooks";
import { makeGetObjectivesByIds } from "@/store/objectives/selectors";
import { getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import { getTaskById } from "@/store/tasks/selectors";
import type { Thunk } from "@/store/types";
import { getCurrentObjectiveExprRefs } from "@/store/views/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { useLoad } from "@/ui/kit/pages/useLoad";
import { useSeenAgain } from "@/ui/lists/useSeenAgain";

import { useObjective } from "./useObjective";

/** Shows the children of an objective, and the tasks that its formula refers to. */
export function ObjectiveSummaryTab() {
  const { id, unit, calc_expr } = useObjective();
  return (
    <>
      <ObjectiveChildrenList id={id} />
      <ObjectiveRelatedTaskList id={id} unit={unit} formula={calc_expr?.expr} />
    </>
  );
}

function ObjectiveChildrenList({ id }: { id: Id }) {
  const dispatch = useDispatch();
  const [getObjectives] = useState(makeGetObjectivesByIds);
  const children = useSelector((state) => getObjectives(state, getChannelRelationsByParentId(state, id)));
  const { loader } = useLoad(() =>
    dispatch(loadStaffViewsIfNeed(combineArrays(...(children ?? []).map(({ admin_ids }) => admin_ids)))),
  );
  useEffect(() => loader.start(), [loader, children]);

  return (
    <View style={!children && styles.blank}>
      <Loaded
        value={children}
        load={async () => (children ? { data: children } : dispatch(loadObjectiveChildren(id)))}
        emptyText="子目标"
      >
        {(loadedChildren) => (
          <List title="子目标">
            {loadedChildren.map((child) => (
              <SummaryListItem
                key={child.id}
                {...child}
                onPressName={() => goToScreenObjectiveDetail({ channelId: child.id })}
              />
            ))}
          </List>
        )}
      </Loaded>
    </View>
  );
}

interface RelatedProps {
  id: Id;
  unit?: string;
  formula?: string;
}

function ObjectiveRelatedTaskList({ id, unit, formula }: RelatedProps) {
  const dispatch = useDispatch();
  const refs = useSelector((state) => getCurrentObjectiveExprRefs(state, id));
  const { loader } = useLoad(() => dispatch(loadAndCacheObjectiveExprRefs(id)));
  useEffect(() => loader.start(), [loader, id, formula]);
  useSeenAgain(() => loader.start());

  const tasks = (refs ?? []).filter(({ type, error }) => type === "Task" && !error);
  return (
    <List title="关联任务">
      {tasks.map((task) => (
        <SummaryListItem
          key={task.channel_id}
          {...task}
          unit={unit}
          onPressName={() => void dispatch(openTask(task.channel_id))}
        />
      ))}
    </List>
  );
}

const openTask =
  (channelId: Id): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const isHere = makeSameScreenCheck();
    const isLoaded = getTaskById(getState(), channelId) || !(await dispatch(loadTaskTree(channelId))).error;
    if (!isHere()) return;
    if (isLoaded) goToScreenTaskDetail({ channelId });
    else alert("抱歉，您没有该任务的访问权限", "", [{ text: "知道了" }]);
  };

function List({ title, children }: { title: string; children: ReactNode[] }) {
  if (!children.length)
    return (
      <View style={styles.blank}>
        <Text style={styles.blankText}>暂无{title}</Text>
      </View>
    );
  return (
    <>
      <Text style={styles.header}>{title}</Text>
      {children}
    </>
  );
}

interface ItemProps {
  name: string;
  admin_ids: Id[];
  finished_amount?: number;
  plan_amount?: number;
  unit?: string;
  onPressName: () => void;
}

function SummaryListItem({
  name,
  admin_ids,
  finished_amount = 0,
  plan_amount = 0,
  unit,
  onPressName,
}: ItemProps) {
  const staffs = useSelector(getCurrentEnterpriseAllStaffs);
  const admins = getResultFromMapByIds(staffs, duplicateArray(admin_ids ?? [])) ?? [];
  const open = useGuardedPress(onPressName);
  return (
    <View style={styles.item}>
      <Text accessibilityRole="link" onPress={open} style={styles.name}>
        {name}
      </Text>
      <View style={styles.details}>
        <Text numberOfLines={1} style={[styles.detail, styles.admins]}>
          {getSingleNames(admins, "、")}
        </Text>
        <Text style={styles.detail}>
          {finished_amount}/{plan_amount}
          {unit}
        </Text>
      </View>
    </View>
  );
}

const detail = { fontSize: 13, color: Colors.hint } as const;
const styles = StyleSheet.create({
  header: { ...detail, paddingVertical: 15, textAlign: "center" },
  blank: { height: 105, alignItems: "center", justifyContent: "center" },
  blankText: { fontSize: 18, fontWeight: "bold", color: Colors.inactive },
  item: {
    paddingHorizontal: 16,
    paddingVertical: 12,
    gap: 6,
    borderBottomWidth: 1,
    borderBottomColor: ElementColors.rowLine,
  },
  name: { alignSelf: "flex-start", fontSize: 17, color: Colors.primary },
  details: { flexDirection: "row", gap: 16 },
  detail,
  admins: { flexShrink: 1 },
});
