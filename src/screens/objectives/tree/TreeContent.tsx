import { memo, useMemo } from "react";

import type { Relations } from "@/domain/relations";

import type { Point, Size } from "./frame";
import { TreeDot, TreeLine } from "./MindMapEdges";
import { MindMapNode } from "./MindMapNode";
import type { NodeActions } from "./nodeActions";
import type { Direction, Place, TreeLayout } from "./treeLayout";
import { getLines, type Dot, type Line } from "./treeLines";
import { useFrameSelector, type Viewport } from "./viewport";

/** The side of a square tile of the surface. A movement within one tile renders nothing. */
const TILE = 160;

interface Tile {
  places: Place[];
  lines: Line[];
  dots: Dot[];
}

interface NodeState {
  direction: Direction;
  folded: Readonly<Record<string, boolean>>;
  selected: string;
  naming: string;
  /** Key → keys of the loaded children. */
  tree: Relations;
  actions: NodeActions;
}

interface Props extends NodeState {
  viewport: Viewport;
  area: Size;
  layout: TreeLayout;
}

/**
 * Groups the nodes, lines and dots by the tile in which they begin. Lines longer than a tile are returned separately.
 */
function getTiles(layout: TreeLayout, direction: Direction) {
  const tiles = new Map<string, Tile>();
  const long: Line[] = [];
  const at = ({ x, y }: Point) => {
    const key = `${Math.floor(x / TILE)},${Math.floor(y / TILE)}`;
    const tile = tiles.get(key) ?? { places: [], lines: [], dots: [] };
    tiles.set(key, tile);
    return tile;
  };
  for (const place of layout.places.values()) {
    at(place).places.push(place);
    if (!place.childKeys.length) continue;
    const { lines, dots } = getLines(layout, place, direction);
    for (const line of lines) (Math.max(line.width, line.height) > TILE ? long : at(line).lines).push(line);
    for (const dot of dots) at(dot).dots.push(dot);
  }
  return { tiles, long };
}

/** Draws the visible part of the tree, and one tile around it. */
export const TreeContent = memo(function TreeContent({ viewport, area, layout, ...state }: Props) {
  const band = useFrameSelector(viewport, ({ x, y, zoom }) => {
    const tile = (at: number) => Math.floor(at / zoom / TILE);
    return [tile(-x) - 1, tile(area.width - x) + 1, tile(-y) - 1, tile(area.height - y) + 1].join();
  });
  const { tiles, long } = useMemo(() => getTiles(layout, state.direction), [layout, state.direction]);
  const [left, right, top, bottom] = band.split(",").map(Number) as [number, number, number, number];
  const near: { key: string; tile: Tile }[] = [];
  for (let x = left; x <= right; x++)
    for (let y = top; y <= bottom; y++) {
      const key = `${x},${y}`;
      const tile = tiles.get(key);
      if (tile) near.push({ key, tile });
    }
  const named = layout.places.get(state.naming);
  return (
    <>
      {long.map((line) => (
        <TreeLine {...line} key={line.key} />
      ))}
      {near.map(({ key, tile }) => (
        <TileLines key={`${key} lines`} tile={tile} />
      ))}
      {near.map(({ key, tile }) => (
        <TileNodes key={key} tile={tile} {...state} />
      ))}
      {/* The node being named is always drawn, outside of the tiles, so that its field keeps the typed text. */}
      {named && drawNode(named, state)}
    </>
  );
});

// The pieces of all tiles are siblings on the surface, with the lines behind the nodes.

const TileLines = memo(function TileLines({ tile }: { tile: Tile }) {
  return (
    <>
      {tile.lines.map((line) => (
        <TreeLine {...line} key={line.key} />
      ))}
      {tile.dots.map((dot) => (
        <TreeDot {...dot} key={dot.key} />
      ))}
    </>
  );
});

const TileNodes = memo(function TileNodes({ tile, ...state }: { tile: Tile } & NodeState) {
  return tile.places.map((place) => place.key !== state.naming && drawNode(place, state));
});

const drawNode = (
  { key, x, y }: Place,
  { direction, folded, selected, naming, tree, actions }: NodeState,
) => (
  <MindMapNode
    key={key}
    id={key}
    x={x}
    y={y}
    direction={direction}
    isFolded={!!folded[key]}
    isSelected={selected === key}
    isNaming={naming === key}
    childCount={tree[key]?.length ?? 0}
    actions={actions}
  />
);
