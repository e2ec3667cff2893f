import { Pressable, StyleSheet, View } from "react-native";

import { Colors, ElementColors } from "@/constants/theme";
import { goToScreenChannel, goToScreenObjectiveDetail } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { useDispatch, useSelector } from "@/store/hooks";
import { getObjective, isObjectiveMember } from "@/store/objectives/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";

import { removeObjective } from "../changes";
import type { Size } from "./frame";
import type { NodeActions } from "./nodeActions";
import { Layout, type Place } from "./treeLayout";
import { useFrame, type Viewport } from "./viewport";

interface Props {
  viewport: Viewport;
  area: Size;
  place: Place;
  actions: NodeActions;
}

const WIDTH = 280;
const HEIGHT = 54;
const MARGIN = 8;

/** The actions for the selected objective, shown above its node. The bar has the same size at every zoom. */
export function OperationsBar({ viewport, area, place, actions }: Props) {
  const { key: id } = place;
  const dispatch = useDispatch();
  const objective = useSelector((state) => getObjective(state, id));
  const isMember = useSelector((state) => isObjectiveMember(state, id));
  const { x, y, zoom } = useFrame(viewport);
  const run = useGuardedPress((operate: () => unknown) => {
    actions.closeBar();
    operate();
  });
  if (!objective) return null;

  const operations: { text: string; glyph: GlyphName; forMembers?: boolean; operate: () => unknown }[] = [
    { text: "重命名", glyph: "edit", forMembers: true, operate: () => actions.startNaming(id) },
    { text: "子目标", glyph: "sub_channel_float", operate: () => actions.add(id) },
    { text: "沟通", glyph: "goutong", operate: () => goToScreenChannel({ channelId: id }) },
    { text: "详情", glyph: "explain", operate: () => goToScreenObjectiveDetail({ channelId: id }) },
    { text: "删除", glyph: "delete_", forMembers: true, operate: () => dispatch(removeObjective(objective)) },
  ];
  // Centered above the node, as far as the screen allows.
  const centerX = x + (place.x + Layout.nodeWidth / 2) * zoom;
  const left = Math.max(MARGIN, Math.min(centerX - WIDTH / 2, area.width - WIDTH - MARGIN));
  return (
    <View role="toolbar" style={[styles.bar, { left, top: y + place.y * zoom - HEIGHT - 2 }]}>
      {operations.map(
        ({ text, glyph, forMembers, operate }) =>
          (isMember || !forMembers) && (
            <Pressable key={text} accessibilityRole="button" onPress={() => run(operate)} style={styles.item}>
              <IconFont name={glyph} size={24} color={ElementColors.nodeOperation} />
              <Text style={styles.text}>{text}</Text>
            </Pressable>
          ),
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: "absolute",
    width: WIDTH,
    height: HEIGHT,
    flexDirection: "row",
    borderRadius: 8,
    backgroundColor: Colors.surface,
    boxShadow: "0 2px 12px rgba(0, 0, 0, 0.16)",
  },
  item: { flex: 1, alignItems: "center", justifyContent: "center" },
  text: { fontSize: 12, lineHeight: 16, color: Colors.text },
});
