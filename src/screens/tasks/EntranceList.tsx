import { useState } from "react";
import { Animated, PanResponder, Pressable, ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { changeOpacity } from "@/common/colors";
import { Features } from "@/constants/domain";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { CollaborationEntrance } from "@/records/tasks";
import { getCollaborationDataMetas } from "@/store/data_metas/selectors";
import {
  getQuickCollaborationEntrances,
  makeGetTaskTypeCollaborationEntrances,
} from "@/store/entrances/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getUserAuthorisedTokens } from "@/store/roles/selectors";
import { setCurrentCriteriaKey } from "@/store/views/actions";
import { getCurrentCriteriaKey } from "@/store/views/selectors";
import { SvgIcon } from "@/ui/kit/icons/SvgIcon";
import { SvgXmls } from "@/ui/kit/icons/svgXmls";
import { TaskTypeIcon } from "@/ui/kit/icons/TaskTypeIcon";
import {
  DefaultCollaborationEntrances,
  DefaultQuickEntrances,
  DepartmentEntrances,
  TemplateEntrances,
} from "@/ui/tasks/entrances";

interface Row {
  key: string;
  name?: string;
  /** A glyph of the task-type font. When omitted, the row shows the picture of the entrance. */
  glyph?: string;
  depth?: number;
}

const WIDTH = 300;
/** The offset that hides the drawer, including the shadow of its edge. */
const HIDDEN_OFFSET = -316;
const CLOSE_THRESHOLD = -30;

const toRow = ({ id, name }: { id: string; name: string }): Row => ({ key: id, name });

/** The drawer of the first tab, which lists everything that the tab can show. */
export default function EntranceList({ componentId }: ScreenProps) {
  const insets = useSafeAreaInsets();
  const dispatch = useDispatch();
  const currentKey = useSelector(getCurrentCriteriaKey);
  const groups = useGroups();

  const { offset, handlers, isDragging } = useSwipeToClose(componentId);
  const close = () => void dismissSpecifiedModal(componentId);
  const choose = (key: string) => {
    // Releasing the mouse after dragging the drawer also clicks the row under the pointer.
    if (isDragging()) return;
    if (key !== currentKey) dispatch(setCurrentCriteriaKey(key));
    close();
  };
  return (
    <Animated.View style={[styles.screen, { transform: [{ translateX: offset }] }]} {...handlers}>
      <View style={[styles.drawer, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        <ScrollView bounces={false} contentContainerStyle={styles.groups}>
          {groups.map(({ title, rows }) => (
            <View key={title}>
              <Text accessibilityRole="header" style={styles.title}>
                {title}
              </Text>
              {rows.map((row) => (
                <EntranceRow key={row.key} row={row} isCurrent={row.key === currentKey} onPress={choose} />
              ))}
            </View>
          ))}
        </ScrollView>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="关闭"
        style={styles.backdrop}
        onPress={close}
      />
    </Animated.View>
  );
}

const getTasks = makeGetTaskTypeCollaborationEntrances();
const getProjects = makeGetTaskTypeCollaborationEntrances();

function useGroups(): { title: string; rows: Row[] }[] {
  const quick = useSelector(getQuickCollaborationEntrances);
  const tasks = useSelector((state) => getTasks(state, "Tasks"));
  const projects = useSelector((state) => getProjects(state, "Projects"));
  const dataMetas = useSelector(getCollaborationDataMetas);
  const mayViewTeam = useSelector((state) =>
    getUserAuthorisedTokens(state)?.has(Features["task-overview-team-data-tasks"]),
  );

  const toTypeRows = (entrances: CollaborationEntrance[] | null) =>
    (entrances ?? [])
      .filter(({ enable }) => enable)
      .map(({ data_meta_type: key }): Row => {
        const dataMeta = dataMetas?.[key];
        return { key, name: dataMeta?.name, glyph: dataMeta?.icon ?? "", depth: 1 };
      });
  const [allProjects, allTasks] = DefaultCollaborationEntrances.map(toRow) as [Row, Row];
  return [
    ...(quick
      ? [
          {
            title: "快捷入口",
            rows: [...quick.filter(({ enable }) => enable), ...DefaultQuickEntrances].map(toRow),
          },
        ]
      : []),
    ...(tasks && dataMetas
      ? [
          {
            title: "协作管理",
            rows: [allProjects, ...toTypeRows(projects), allTasks, ...toTypeRows(tasks)],
          },
        ]
      : []),
    ...(mayViewTeam ? [{ title: "团队分析", rows: DepartmentEntrances.map(toRow) }] : []),
    { title: "基础设置", rows: TemplateEntrances.map(toRow) },
  ];
}

const pictures: Record<string, string | undefined> = SvgXmls.Entrances;

interface RowProps {
  row: Row;
  isCurrent: boolean;
  onPress: (key: string) => void;
}

const EntranceRow = ({ row: { key, name, glyph, depth = 0 }, isCurrent, onPress }: RowProps) => (
  <Pressable
    accessibilityRole="button"
    aria-selected={isCurrent}
    style={({ pressed }) => [
      styles.row,
      { paddingLeft: 12 + 24 * depth },
      pressed && styles.pressed,
      isCurrent && styles.current,
    ]}
    onPress={() => onPress(key)}
  >
    {glyph === undefined ? (
      <SvgIcon xml={pictures[key] ?? SvgXmls.Entrances.quick_entrance} size={ICON} />
    ) : (
      <TaskTypeIcon name={glyph} size={ICON} color={ElementColors.entranceName} />
    )}
    <Text numberOfLines={1} style={styles.name}>
      {name}
    </Text>
  </Pressable>
);

/** Lets the drawer follow the finger to the left, and closes it when it was moved far enough. */
function useSwipeToClose(componentId: string) {
  const [offset] = useState(() => new Animated.Value(0));
  const [swipe] = useState(() => {
    let isDragging = false;
    /** The distance before the drawer began to follow, which the responder does not include in `dx`. */
    let startDx = 0;
    const animateTo = (toValue: number, onEnd?: () => void) => {
      Animated.timing(offset, { toValue, duration: 300, useNativeDriver: false }).start(onEnd);
      setTimeout(() => (isDragging = false));
    };
    const { panHandlers } = PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => {
        startDx = dx;
        return Math.abs(dx) > 20 && Math.abs(dx) > Math.abs(dy);
      },
      onPanResponderGrant: () => {
        isDragging = true;
      },
      onPanResponderMove: (_, { dx }) => offset.setValue(Math.min(0, startDx + dx)),
      onPanResponderRelease: (_, { dx }) =>
        startDx + dx <= CLOSE_THRESHOLD
          ? animateTo(HIDDEN_OFFSET, () => dismissSpecifiedModal(componentId))
          : animateTo(0),
      onPanResponderTerminate: () => animateTo(0),
    });
    return { handlers: panHandlers, isDragging: () => isDragging };
  });
  return { offset, ...swipe };
}

const ICON = 20;

const styles = StyleSheet.create({
  screen: { flex: 1, flexDirection: "row" },
  drawer: { width: WIDTH, backgroundColor: Colors.surface },
  // Wider than the rest of the screen, so that it still covers the screen while the drawer moves away.
  backdrop: { flexGrow: 1, marginRight: HIDDEN_OFFSET, backgroundColor: ElementColors.drawerBackdrop },
  groups: { paddingHorizontal: 16, paddingVertical: 8, gap: 16 },
  title: { ...Type.small, lineHeight: 28 },
  row: { height: 44, paddingRight: 12, flexDirection: "row", alignItems: "center", gap: 10, borderRadius: 6 },
  pressed: { backgroundColor: Colors.pressed },
  current: { backgroundColor: changeOpacity(Colors.primary, 0.1) },
  name: { ...Type.body, flex: 1 },
});
