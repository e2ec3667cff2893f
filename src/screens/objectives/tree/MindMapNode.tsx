import { memo, useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { changeOpacity } from "@/common/colors";
import { Colors, ElementColors } from "@/constants/theme";
import { exceedsPeriod } from "@/domain/objectivePlans";
import { goToScreenObjectiveDetail, showOverlay } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { ObjectiveInfo } from "@/records/objectives";
import { getReverseChannelRelationsByChildId } from "@/store/channels/selectors";
import { useSelector } from "@/store/hooks";
import {
  getObjective,
  getPlanErrors,
  isObjectiveMember,
  makeGetObjectivePlans,
} from "@/store/objectives/selectors";
import type { RootState } from "@/store/types";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";

import { TreeLine } from "./MindMapEdges";
import { NameInput } from "./NameInput";
import type { NodeActions } from "./nodeActions";
import { getObjectiveHealth } from "./objectiveHealth";
import { ObjectiveProgressRing } from "./ObjectiveProgressRing";
import { Layout, type Direction } from "./treeLayout";
import { LINE_WIDTH } from "./treeLines";

interface Props {
  id: string;
  /** The box's top left corner on the surface. */
  x: number;
  y: number;
  direction: Direction;
  isFolded: boolean;
  isSelected: boolean;
  isNaming: boolean;
  /** The number of loaded children. */
  childCount: number;
  actions: NodeActions;
}

/** Two taps within this time start the renaming. */
const DOUBLE_TAP = 300;
const RING = 30;
const EXPANDER = 16;

/**
 * An objective in the tree. Its parts are siblings on the surface, because a part outside of its parent would get no
 * touches.
 */
export const MindMapNode = memo(function MindMapNode(props: Props) {
  const { id, x, y, isSelected, isNaming, actions } = props;
  const objective = useSelector((state) => getObjective(state, id));
  const isMember = useSelector((state) => isObjectiveMember(state, id));
  const lastTap = useRef(0);
  const health = useObjectiveHealth(objective, id);
  const { color, percentage, warnings } = health;

  const tap = () => {
    actions.press(id);
    const now = Date.now();
    if (isMember && now - lastTap.current < DOUBLE_TAP) actions.startNaming(id);
    lastTap.current = now;
  };
  const box = [
    styles.box,
    { left: x, top: y },
    color && isMember && { backgroundColor: changeOpacity(color, 0.1) },
    isSelected && styles.selected,
  ];
  return (
    <>
      {color && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${objective?.name} ${percentage}%`}
          onPress={() => goToScreenObjectiveDetail({ channelId: id, anchor: "detail_otherInfoContainer" })}
          style={[styles.piece, { left: x - RING - 6, top: y + (Layout.nodeHeight - RING) / 2 }]}
        >
          <ObjectiveProgressRing size={RING} color={color} percentage={percentage} />
        </Pressable>
      )}
      {isNaming ? (
        <View style={box}>
          <NameInput
            name={objective?.name ?? ""}
            draft={actions.getDraft(id)}
            onEnd={(name) => void actions.endNaming(id, name)}
            onUnsaved={(name) => {
              // On phones, a tap on "+" opens another field while this one still has the focus.
              if (!actions.alertIfDeleted(id, name)) void actions.endNaming(id, name);
            }}
          />
        </View>
      ) : (
        <Pressable accessibilityRole="button" onPress={tap} style={box}>
          <Text numberOfLines={2} style={styles.name}>
            {objective?.name}
          </Text>
        </Pressable>
      )}
      {objective && <Expander {...props} count={objective.children_num || props.childCount} />}
      {!!objective?.calc_expr_error && (
        <Warning
          glyph="gongshi1"
          color={ElementColors.formulaFault}
          label="公式问题"
          texts={["计算公式存在问题，请及时前往桌面端修改"]}
          x={x - 8}
          y={y + Layout.nodeHeight - 8}
        />
      )}
      {warnings.length > 0 && (
        <Warning
          glyph="triangle-warning"
          color={ElementColors.planWarning}
          label="计划问题"
          texts={warnings}
          x={x - 8}
          y={y - 8}
        />
      )}
    </>
  );
});

const unknownHealth = { color: undefined, percentage: 0, warnings: [] };

function useObjectiveHealth(objective: ObjectiveInfo | undefined, id: Id) {
  const [getPlans] = useState(makeGetObjectivePlans);
  const plans = useSelector((state) => getPlans(state, id));
  const exceedsParent = useSelector((state) => !!objective && exceedsAnyParent(state, objective));
  const hasPlanErrors = useSelector((state) => getPlanErrors(state, id).length > 0);
  if (!objective) return unknownHealth;
  const planHealth = getObjectiveHealth(objective, plans ?? []);
  const warnings = [...planHealth.warnings];
  if (exceedsParent) warnings.push("日期与父目标日期不匹配");
  if (hasPlanErrors) warnings.push("计划与子目标计划不同");
  return { ...planHealth, warnings };
}

const exceedsAnyParent = (state: RootState, objective: ObjectiveInfo) =>
  !!getReverseChannelRelationsByChildId(state, objective.id)?.some((parentId) => {
    const parent = getObjective(state, parentId);
    return !!parent && exceedsPeriod(objective, parent);
  });

/**
 * A button below the box, or right of it. It folds the visible children, or shows the number of the hidden ones and
 * unfolds them.
 */
function Expander({ id, x, y, direction, isFolded, childCount, count, actions }: Props & { count: number }) {
  if (!count) return null;
  const isOpen = childCount > 0 && !isFolded;
  const isDown = direction === "TB";
  const [centerX, centerY] = isDown
    ? [x + Layout.nodeWidth / 2, y + Layout.nodeHeight + 8]
    : [x + Layout.nodeWidth + 10, y + Layout.nodeHeight / 2];
  return (
    <>
      {!isDown && !isOpen && (
        <TreeLine side="top" x={x + Layout.nodeWidth} y={centerY - LINE_WIDTH / 2} width={4} height={0} />
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={isOpen ? "收起子目标" : "展开子目标"}
        aria-expanded={isOpen}
        onPress={() => (isOpen ? actions.fold(id) : void actions.unfold(id))}
        // The touch area is larger than the visible circle, except towards the box.
        style={[
          styles.expander,
          isDown
            ? { left: centerX - 22, top: centerY - EXPANDER / 2, width: 44, height: 30 }
            : {
                left: centerX - EXPANDER / 2,
                top: centerY - 22,
                width: 36,
                height: 44,
                alignItems: "flex-start",
                justifyContent: "center",
              },
        ]}
      >
        <View style={styles.circle}>
          {isOpen ? (
            <IconFont name={isDown ? "lower" : "choice"} size={14} color={Colors.primary} />
          ) : (
            <Text style={[styles.count, count > 9 && styles.longCount]}>{count}</Text>
          )}
        </View>
      </Pressable>
    </>
  );
}

interface WarningProps {
  glyph: GlyphName;
  color: string;
  label: string;
  texts: string[];
  x: number;
  y: number;
}

function Warning({ glyph, color, label, texts, x, y }: WarningProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={() => void showOverlay("WarningList", { warningList: texts })}
      hitSlop={8}
      style={[styles.piece, { left: x, top: y }]}
    >
      <IconFont name={glyph} size={16} color={color} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  piece: { position: "absolute" },
  box: {
    position: "absolute",
    width: Layout.nodeWidth,
    height: Layout.nodeHeight,
    paddingHorizontal: 4,
    justifyContent: "center",
    borderRadius: 8,
    borderWidth: 1.5,
    borderColor: "transparent",
    backgroundColor: ElementColors.rowLine,
  },
  selected: { borderColor: Colors.primary },
  name: { fontSize: 13, lineHeight: 18, color: Colors.text, textAlign: "center" },
  expander: { position: "absolute", alignItems: "center" },
  circle: {
    width: EXPANDER,
    height: EXPANDER,
    borderRadius: EXPANDER / 2,
    borderWidth: LINE_WIDTH,
    borderColor: Colors.primary,
    backgroundColor: Colors.surface,
    alignItems: "center",
    justifyContent: "center",
  },
  count: { fontSize: 12, lineHeight: 13, color: Colors.primary },
  longCount: { fontSize: 8 },
});
