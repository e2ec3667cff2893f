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
  const getTile = ({ x, y }: Point) => {
    const key = `${Math.floor(x / TILE)},${Math.floor(y / TILE)}`;
    const tile = tiles.get(key) ?? { places: [], lines: [], dots: [] };
    tiles.set(key, tile);
    return tile;
  };
  for (const place of layout.places.values()) {
    getTile(place).places.push(place);
    if (!place.childKeys.length) continue;
    const { lines, dots } = getLines(layout, place, direction);
    for (const line of lines)
      (Math.max(line.width, line.height) > TILE ? long : getTile(line).lines).push(line);
    for (const dot of dots) getTile(dot).dots.push(dot);
  }
  return { tiles, long };
}

/** Draws the visible part of the tree, and one tile around it. */
export const TreeContent = memo(function TreeContent({ viewport, area, layout, ...state }: Props) {
  const tileRange = useFrameSelector(viewport, ({ x, y, zoom }) => {
    const toTile = (offset: number) => Math.floor(offset / zoom / TILE);
    return [toTile(-x) - 1, toTile(area.width - x) + 1, toTile(-y) - 1, toTile(area.height - y) + 1].join();
  });
  const { tiles, long } = useMemo(() => getTiles(layout, state.direction), [layout, state.direction]);
  const [left, right, top, bottom] = tileRange.split(",").map(Number) as [number, number, number, number];
  const nearTiles: { key: string; tile: Tile }[] = [];
  for (let x = left; x <= right; x++)
    for (let y = top; y <= bottom; y++) {
      const key = `${x},${y}`;
      const tile = tiles.get(key);
      if (tile) nearTiles.push({ key, tile });
    }
  const namingPlace = layout.places.get(state.naming);
  return (
    <>
      {long.map((line) => (
        <TreeLine {...line} key={line.key} />
      ))}
      {nearTiles.map(({ key, tile }) => (
        <TileLines key={`${key} lines`} tile={tile} />
      ))}
      {nearTiles.map(({ key, tile }) => (
        <TileNodes key={key} tile={tile} {...state} />
      ))}
      {/* The node being named is always drawn, outside of the tiles, so that its field keeps the typed text. */}
      {namingPlace && drawNode(namingPlace, state)}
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
