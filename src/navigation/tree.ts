import type { ImageSourcePropType } from "react-native";

export interface ScreenOptions {
  topBar?: { visible?: boolean; title?: { text?: string } };
  /** `componentBackgroundColor` takes precedence, because it is directly behind the screen. */
  layout?: {
    backgroundColor?: string;
    componentBackgroundColor?: string;
    /** Whether the screen uses the full width of a wide browser window. */
    wide?: boolean;
  };
  modalPresentationStyle?: "fullScreen" | "overCurrentContext" | "none";
  /** For modals that open by themselves: they stay above all others, and stay open when those are closed. */
  staysOnTop?: boolean;
  bottomTabs?: { currentTabId?: string };
}

/** One shown instance of a registered screen. Its properties are kept by reference and never copied. */
export interface Entry {
  id: string;
  name: string;
  props: object;
  options: ScreenOptions;
  /** Whether a guard is called before the screen closes. If so, the phone must not let the user swipe it away. */
  guarded?: boolean;
}

export interface Tab {
  label: string;
  icon: ImageSourcePropType;
  badge: string;
}

export interface Stack {
  id: string;
  entries: Entry[];
  tab?: Tab;
}

/** The root or a modal. Only the root can have several stacks: its tabs. `opened` lists the tabs selected so far. */
export interface Layer {
  id: string;
  stacks: Stack[];
  current: number;
  opened: number[];
  /** Whether the layer below stays visible. */
  over: boolean;
  onTop: boolean;
}

/** Everything on the screen: `layers[0]` is the root, followed by the modals from bottom to top. */
export interface Tree {
  /** Incremented with each new root, which can have the same ids as the old one. */
  generation: number;
  layers: Layer[];
  overlays: Entry[];
}

export const emptyTree: Tree = { generation: 0, layers: [], overlays: [] };

export const currentStack = (layer: Layer) => layer.stacks[layer.current]!;

export const topEntry = (layer: Layer) => currentStack(layer).entries.at(-1)!;

export function makeLayer(id: string, stacks: Stack[], options: ScreenOptions = {}): Layer {
  const over = options.modalPresentationStyle === "overCurrentContext";
  return { id, stacks, current: 0, opened: [0], over, onTop: !!options.staysOnTop };
}

/** Whether closing the layer could lose input. Every screen that guards "back" counts, even one without input. */
export const mayHoldInput = ({ onTop, stacks }: Layer) =>
  !onTop && stacks.some(({ entries }) => entries.some(({ guarded }) => guarded));

/** How many layers lie below those that stay on top. */
export function countNormalLayers({ layers }: Tree): number {
  const first = layers.findIndex(({ onTop }) => onTop);
  return first < 0 ? layers.length : first;
}

/** Replaces the layers between two indexes with others. */
export const withLayers = (tree: Tree, from: number, to: number, ...added: Layer[]): Tree => ({
  ...tree,
  layers: [...tree.layers.slice(0, from), ...added, ...tree.layers.slice(to)],
});

/** Returns the visible screens from bottom to top: one per layer, from the last layer that covers those below. */
export function shown(tree: Tree): Entry[] {
  const from = tree.layers.findLastIndex((layer) => !layer.over);
  return tree.layers.slice(Math.max(from, 0)).map(topEntry);
}

export interface Place {
  layer: number;
  stack: number;
  entry: number;
}

export function find(tree: Tree, entryId: string): Place | null {
  for (const [layer, { stacks }] of tree.layers.entries()) {
    for (const [stack, { entries }] of stacks.entries()) {
      const entry = entries.findIndex((e) => e.id === entryId);
      if (entry >= 0) return { layer, stack, entry };
    }
  }
  return null;
}

const replaceAt = <T>(list: T[], index: number, item: T) => list.map((old, i) => (i === index ? item : old));

function withLayer(tree: Tree, index: number, change: (layer: Layer) => Layer): Tree {
  return { ...tree, layers: replaceAt(tree.layers, index, change(tree.layers[index]!)) };
}

function withStack(tree: Tree, place: Place, change: (stack: Stack) => Stack): Tree {
  return withLayer(tree, place.layer, (layer) => ({
    ...layer,
    stacks: replaceAt(layer.stacks, place.stack, change(layer.stacks[place.stack]!)),
  }));
}

export function withEntries(tree: Tree, place: Place, change: (entries: Entry[]) => Entry[]): Tree {
  return withStack(tree, place, (stack) => ({ ...stack, entries: change(stack.entries) }));
}

export function withEntry(tree: Tree, entryId: string, change: (entry: Entry) => Entry): Tree {
  const changeIn = (entries: Entry[]) => entries.map((e) => (e.id === entryId ? change(e) : e));
  const place = find(tree, entryId);
  if (place) return withEntries(tree, place, changeIn);
  const isOverlay = tree.overlays.some((e) => e.id === entryId);
  return isOverlay ? { ...tree, overlays: changeIn(tree.overlays) } : tree;
}

export function withTab(tree: Tree, tabId: string): Tree {
  const index = tree.layers.findIndex((layer) => layer.stacks.some((stack) => stack.id === tabId));
  if (index < 0) return tree;
  return withLayer(tree, index, (layer) => {
    const current = layer.stacks.findIndex((stack) => stack.id === tabId);
    const opened = layer.opened.includes(current) ? layer.opened : [...layer.opened, current];
    return { ...layer, current, opened };
  });
}

export function withBadge(tree: Tree, tabId: string, badge: string): Tree {
  const badged = (stack: Stack) =>
    stack.id === tabId && stack.tab ? { ...stack, tab: { ...stack.tab, badge } } : stack;
  return { ...tree, layers: tree.layers.map((layer) => ({ ...layer, stacks: layer.stacks.map(badged) })) };
}

/** Returns how many times "back" can close something. */
export function countClosable({ layers }: Tree): number {
  return layers.reduce((sum, layer, i) => sum + currentStack(layer).entries.length - (i === 0 ? 1 : 0), 0);
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** Merges objects at every depth. The values of `overrides` take precedence. */
export function merge<T extends object>(base: T, overrides: T): T {
  const result = { ...base } as Record<string, unknown>;
  for (const [key, value] of Object.entries(overrides)) {
    const old = result[key];
    result[key] = isRecord(old) && isRecord(value) ? merge(old, value) : value;
  }
  return result as T;
}
