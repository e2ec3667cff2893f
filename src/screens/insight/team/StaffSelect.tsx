import { useCallback, useMemo, useState } from "react";
import { Pressable, StyleSheet, View, useWindowDimensions } from "react-native";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { changeOpacity } from "@/common/colors";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { LegendList } from "@/platform/list";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";

import { FilterSection } from "./FilterSection";
import { chooseRow, isLimited, trackPackage, type MemberSources, type TrackRow } from "./memberSources";
import type { MemberChoice, MemberSource } from "./teamFilter";

interface Props {
  value: MemberChoice | undefined;
  /** Undefined while loading. */
  sources: MemberSources | undefined;
  onChange: (choice: MemberChoice) => void;
}

const order: MemberSource[] = ["subordinates", "ranges", "departments"];
const noSources: MemberSources = { subordinates: [], ranges: [], departments: [] };

/** A tree of departments and people with checkboxes. */
export function StaffSelect({ value, sources = noSources, onChange }: Props) {
  const dispatch = useDispatch();
  const staffs = useSelector(getCurrentEnterpriseAllStaffs);
  // Identified by row, because groups that are not departments may share an id.
  const [expandedKeys, setExpandedKeys] = useState<ReadonlySet<string>>(new Set());
  const { height } = useWindowDimensions();
  const limited = useMemo(() => isLimited(sources), [sources]);
  const rows = useMemo(
    () => order.flatMap((source) => trackPackage(source, sources[source], staffs, expandedKeys, value)),
    [sources, staffs, expandedKeys, value],
  );
  const loadNames = useCallback((ids: Id[]) => void dispatch(loadStaffViewsIfNeed(ids)), [dispatch]);

  const toggleExpanded = ({ key, node, isExpanded }: TrackRow) => {
    const keys = new Set(expandedKeys);
    if (isExpanded) keys.delete(key);
    else keys.add(key);
    setExpandedKeys(keys);
    if (!isExpanded) loadNames(node!.member_ids);
  };
  const choose = (row: TrackRow) => onChange(chooseRow(row, value, limited));

  const group = value && value.source !== "departments" ? sources[value.source][0]?.name : undefined;
  return (
    <FilterSection startsOpen title={group || "人员筛选"}>
      {limited && (
        <View style={styles.notice}>
          <IconFont name="tishi" size={16} color={ElementColors.removeTask} />
          <Text style={styles.noticeText}>所选人数超过200人，请手动点选</Text>
        </View>
      )}
      <View style={{ height: Math.min(rows.length * ROW_HEIGHT, Math.max(5 * ROW_HEIGHT, height * 0.4)) }}>
        <LegendList
          nestedScrollEnabled
          data={rows}
          keyExtractor={({ key }) => key}
          estimatedItemSize={ROW_HEIGHT}
          getFixedItemSize={() => ROW_HEIGHT}
          renderItem={({ item }) => <Row row={item} onExpand={toggleExpanded} onChoose={choose} />}
        />
      </View>
    </FilterSection>
  );
}

interface RowProps {
  row: TrackRow;
  onExpand: (row: TrackRow) => void;
  onChoose: (row: TrackRow) => void;
}

const glyphs = {
  person: { all: "radiobox1", some: "radiobox1", none: "radiobox0" },
  department: { all: "checkbox1", some: "a-fangbanxuan", none: "checkbox0" },
} as const satisfies Record<string, Record<TrackRow["mark"], GlyphName>>;

function Row({ row, onExpand, onChoose }: RowProps) {
  const { title, indent, mark, userId, isExpanded } = row;
  return (
    <View style={[styles.row, { paddingLeft: 8 + 20 * indent }]}>
      {isExpanded === undefined ? (
        <View style={styles.expander} />
      ) : (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={isExpanded ? `收起${title}` : `展开${title}`}
          style={styles.expander}
          onPress={() => onExpand(row)}
        >
          <IconFont name={isExpanded ? "xia-shi" : "you-shi"} size={12} color={Colors.hint} />
        </Pressable>
      )}
      <Pressable
        accessibilityRole="checkbox"
        aria-checked={mark === "some" ? "mixed" : mark === "all"}
        accessibilityLabel={title}
        style={styles.choice}
        onPress={() => onChoose(row)}
      >
        <IconFont
          name={glyphs[userId ? "person" : "department"][mark]}
          size={20}
          color={mark === "none" ? Colors.inactive : Colors.primary}
        />
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
      </Pressable>
    </View>
  );
}

const ROW_HEIGHT = 44;

const styles = StyleSheet.create({
  notice: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    backgroundColor: changeOpacity(ElementColors.removeTask, 0.06),
  },
  noticeText: Type.note,
  row: { height: ROW_HEIGHT, paddingRight: 16, flexDirection: "row", alignItems: "center" },
  expander: { width: 32, height: ROW_HEIGHT, alignItems: "center", justifyContent: "center" },
  choice: { flex: 1, height: ROW_HEIGHT, flexDirection: "row", alignItems: "center", gap: 8 },
  title: { ...Type.body, flex: 1 },
});
