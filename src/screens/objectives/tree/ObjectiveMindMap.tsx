import { useMemo, useState, type ReactNode } from "react";
import { StyleSheet, View, type ViewStyle } from "react-native";

import type { Id } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";

import { makeGetDrawnTree, ROOT_KEY } from "./drawnTree";
import { keepInView, type Size } from "./frame";
import { makeNodeActions, getNewNodeKey, type TreeView } from "./nodeActions";
import { OperationsBar } from "./OperationsBar";
import { Surface } from "./Surface";
import { TreeContent } from "./TreeContent";
import { layOutTree } from "./treeLayout";
import { TreeToolbar } from "./TreeToolbar";
import { usePanZoom } from "./usePanZoom";
import { useStableView } from "./useStableView";
import { makeViewport } from "./viewport";
import { ZoomNote } from "./ZoomNote";

interface Props {
  year: number;
  rootIds: readonly Id[];
  /** Shown at the left end of the toolbar. */
  corner?: ReactNode;
  /** Shown as long as there are no objectives. */
  children?: ReactNode;
}

const noKeys: readonly string[] = [];
const initial: TreeView = { direction: "TB", folded: {}, selected: "", operating: "", naming: "", added: "" };

/** Shows the objectives of a year as a tree, which can be moved, zoomed, extended and renamed in place. */
export function ObjectiveMindMap({ year, rootIds, corner, children }: Props) {
  const dispatch = useDispatch();
  const [viewport] = useState(makeViewport);
  const [view, setView] = useState(initial);
  const [actions] = useState(() => makeNodeActions(dispatch, viewport, setView));
  const [area, setArea] = useState<Size>({ width: 0, height: 0 });
  const [getTree] = useState(makeGetDrawnTree);
  const tree = useSelector((state) => getTree(state, rootIds));

  const { direction, folded, selected, operating, naming, added } = view;
  const layout = useMemo(() => {
    const getChildren = (key: string) => {
      const keys = tree[key] ?? noKeys;
      return added === getNewNodeKey(key) ? [...keys, added] : keys;
    };
    return layOutTree(getChildren(ROOT_KEY), (key) => (folded[key] ? noKeys : getChildren(key)), direction);
  }, [tree, folded, added, direction]);

  const treeKey = `${year}/${rootIds.join()}`;
  useStableView(viewport, { treeKey, area, layout, direction }, selected, naming || operating);
  const panZoom = usePanZoom(viewport, {
    onMove: actions.closeBar,
    onTap: actions.clearSelection,
    limit: (next) => keepInView(viewport.get(), next, area, layout),
  });
  const barPlace = operating === selected ? layout.places.get(operating) : undefined;
  return (
    <View style={styles.page}>
      <TreeToolbar
        corner={corner}
        direction={direction}
        onDirectionChange={(next) => setView((last) => ({ ...last, direction: next }))}
        onAdd={() => void actions.add()}
      />
      <View style={styles.area} onLayout={({ nativeEvent }) => setArea(nativeEvent.layout)} {...panZoom}>
        <Surface viewport={viewport} width={layout.width} height={layout.height}>
          <TreeContent
            viewport={viewport}
            area={area}
            layout={layout}
            direction={direction}
            folded={folded}
            selected={selected}
            naming={naming}
            tree={tree}
            actions={actions}
          />
        </Surface>
        {barPlace && <OperationsBar viewport={viewport} area={area} place={barPlace} actions={actions} />}
        {!layout.places.size && children}
        <ZoomNote key={treeKey} viewport={viewport} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  // Touches move the tree instead of the browser's page.
  area: { flex: 1, overflow: "hidden", touchAction: "none", userSelect: "none" } as ViewStyle,
});
