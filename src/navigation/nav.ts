import { Fragment } from "react";
import type { ComponentType, PropsWithChildren } from "react";
import { Keyboard, Platform } from "react-native";

import { hasScreenKeyboard } from "@/platform/textEntry";

import { RuntimeState } from "./runtimeState";
import { saveSelectedTab } from "./savedTab";
import {
  countClosable,
  countNormalLayers,
  currentStack,
  emptyTree,
  find,
  makeLayer,
  merge,
  shown,
  topEntry,
  withBadge,
  withEntries,
  withEntry,
  withLayers,
  withTab,
} from "./tree";
import type { Entry, Place, ScreenOptions, Stack, Tree } from "./tree";

/** A screen's props: those passed by its opener, and the id of this instance. */
export type ScreenProps<P extends object = object> = P & { componentId: string };

type Screen = ComponentType<ScreenProps>;
/** Loads the module whose default export is the screen. */
export type ScreenLoader = () => Promise<{ default: ComponentType<never> }>;

/** The shell adds `screens`, its table of all screens, from which the openers derive the props of each screen. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- declared further in shell/screenRegistry.tsx
export interface Registry {}
type Screens = Registry["screens"];

export type ScreenName = keyof Screens;
/** The props that a screen is opened with. */
export type PropsOf<N extends ScreenName> = Screens[N] extends () => Promise<{
  default: (props: infer P) => unknown;
}>
  ? [Exclude<keyof P, "componentId">] extends [never]
    ? Record<string, never>
    : Omit<P, "componentId">
  : never;
/** The last arguments of an opener: the properties may be left out where the screen needs none. */
export type ScreenArgs<N extends ScreenName> =
  Record<never, never> extends PropsOf<N>
    ? [passProps?: PropsOf<N>, options?: ScreenOptions]
    : [passProps: PropsOf<N>, options?: ScreenOptions];

export interface ScreenEvent {
  componentId: string;
  componentName: string;
  passProps: object;
}
export interface TabEvent {
  selectedTabIndex: number;
  unselectedTabIndex: number;
}
interface Events {
  appeared: ScreenEvent;
  disappeared: ScreenEvent;
  tabSelected: TabEvent;
}

let tree: Tree = emptyTree;
let lastId = 0;
const watchers = new Set<() => void>();
const listeners: { [E in keyof Events]: Set<(event: Events[E]) => void> } = {
  appeared: new Set(),
  disappeared: new Set(),
  tabSelected: new Set(),
};
const guards = new Map<string, () => boolean>();
const mountedIds = new Set<string>();
const unmountListeners = new Set<() => void>();

// ---- registry

let loaders: Readonly<Record<string, ScreenLoader>> = {};
let Wrapper: ComponentType<PropsWithChildren> = Fragment;
let reportError: (error: Error) => void = () => {};
const loadedScreens = new Map<string, Screen>();

/** Registers the screens. `wrapper` surrounds each one with what all of them need; `onError` receives their errors. */
export function provideScreens(
  table: Record<string, ScreenLoader>,
  wrapper: ComponentType<PropsWithChildren>,
  onError: (error: Error) => void,
) {
  loaders = table;
  Wrapper = wrapper;
  reportError = onError;
}

export const getScreenWrapper = () => Wrapper;

export const reportScreenError = (error: Error) => reportError(error);

export const getLoadedScreen = (name: string): Screen | undefined => loadedScreens.get(name);

export async function loadScreen(name: string): Promise<Screen> {
  const module = await loaders[name]!();
  const screen = module.default as Screen;
  loadedScreens.set(name, screen);
  return screen;
}

// ---- events

export function onNavigation<E extends keyof Events>(
  event: E,
  listener: (event: Events[E]) => void,
): () => void {
  listeners[event].add(listener);
  return () => listeners[event].delete(listener);
}

function emit<E extends keyof Events>(event: E, value: Events[E]) {
  for (const listener of [...listeners[event]]) listener(value);
}

const eventOf = (entry: Entry): ScreenEvent => ({
  componentId: entry.id,
  componentName: entry.name,
  passProps: entry.props,
});

function reportAppeared(entry: Entry) {
  RuntimeState.addNavigationComponentId(entry.id, entry.props);
  emit("appeared", eventOf(entry));
}

function reportDisappeared(entry: Entry) {
  RuntimeState.removeNavigationComponentId(entry.id);
  emit("disappeared", eventOf(entry));
}

// ---- the tree

export const getTree = () => tree;

export function watchTree(watcher: () => void): () => void {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
}

/**
 * Replaces the tree at once; the view follows. Screens above a new one are reported as appeared again, so that the
 * screen reported last is always the one on top.
 */
function commit(next: Tree) {
  if (next === tree) return;
  const before = shown(tree);
  const after = shown(next);
  const sameRoot = next.generation === tree.generation;
  const holds = (list: Entry[], entry: Entry) => sameRoot && list.some((e) => e.id === entry.id);
  tree = next;
  before.filter((entry) => !holds(after, entry)).forEach(reportDisappeared);
  const firstNewIndex = after.findIndex((entry) => !holds(before, entry));
  if (firstNewIndex >= 0) after.slice(firstNewIndex).forEach(reportAppeared);
  for (const watcher of [...watchers]) watcher();
}

const entriesOf = ({ layers, overlays }: Tree) => [
  ...layers.flatMap((layer) => layer.stacks.flatMap((stack) => stack.entries)),
  ...overlays,
];

/** Returns the screen that the user works on, which may be below a modal that has opened by itself. */
export function getWorkingScreenId(): string | undefined {
  const layer = tree.layers[countNormalLayers(tree) - 1];
  return layer && topEntry(layer).id;
}

/**
 * For screens that open only after a response: returns a function that checks whether the user is still on the same
 * screen.
 *
 *     const isHere = makeSameScreenCheck();
 *     const { data } = await dispatch(loadChannelIfNeed(id));
 *     if (data && isHere()) goToScreenTaskDetail({ channelId: id });
 */
export function makeSameScreenCheck(): () => boolean {
  const screenId = getWorkingScreenId();
  return () => getWorkingScreenId() === screenId;
}

/** Returns all open screens, including those that are covered or in another tab. */
export const getOpenScreens = () => entriesOf(tree);

/** Resolves when the removed screens are unmounted, after their transition. */
function commitAndWait(next: Tree): Promise<void> {
  const keptIds = new Set(entriesOf(next).map((entry) => entry.id));
  const removedEntries = entriesOf(tree).filter(
    (entry) => mountedIds.has(entry.id) && !keptIds.has(entry.id),
  );
  commit(next);
  return new Promise((resolve) => {
    const check = () => {
      if (removedEntries.some((entry) => mountedIds.has(entry.id))) return;
      unmountListeners.delete(check);
      resolve();
    };
    unmountListeners.add(check);
    check();
  });
}

/** Called when a screen is mounted. The returned function is called when it is unmounted. */
export function reportMounted(entryId: string): () => void {
  mountedIds.add(entryId);
  return () => {
    mountedIds.delete(entryId);
    for (const check of [...unmountListeners]) check();
  };
}

/** Resolves when the screen has left the view, whichever way it was closed. */
export function waitUntilClosed(entryId: string): Promise<void> {
  return new Promise((resolve) => {
    const check = () => {
      if (isOpen(entryId) || mountedIds.has(entryId)) return;
      unmountListeners.delete(check);
      watchers.delete(check);
      resolve();
    };
    unmountListeners.add(check);
    watchers.add(check); // a screen can be closed before it is drawn
  });
}

/** `id` is only needed where the caller relies on a fixed one. */
export function makeEntry(name: string, props: object = {}, options: ScreenOptions = {}, id?: string): Entry {
  if (!loaders[name]) throw new Error(`No screen is registered as "${name}".`);
  return { id: id ?? `Screen${++lastId}`, name, props, options };
}

/** Replaces the root. Overlays stay, so that a notice that was shown just before can still be read. */
export function setRoot(id: string, stacks: Stack[]): Promise<void> {
  Keyboard.dismiss();
  return commitAndWait({ ...tree, generation: tree.generation + 1, layers: [makeLayer(id, stacks)] });
}

/** Does nothing when the target is closed, for example by a logout during a slow request. */
export function push(targetId: string | undefined, entry: Entry) {
  const place = targetId === undefined ? null : find(tree, targetId);
  if (!place) return;
  Keyboard.dismiss();
  commit(withEntries(tree, place, (entries) => [...entries, entry]));
}

const truncateStack = (place: Place, last: number) =>
  commitAndWait(withEntries(tree, place, (entries) => entries.slice(0, last + 1)));

export async function pop(targetId: string | undefined) {
  const place = targetId === undefined ? null : find(tree, targetId);
  if (!place) return;
  const { entries } = tree.layers[place.layer]!.stacks[place.stack]!;
  if (entries.length > 1) await truncateStack(place, entries.length - 2);
}

export async function popToFirst(targetId: string | undefined) {
  const place = targetId === undefined ? null : find(tree, targetId);
  if (place) await truncateStack(place, 0);
}

/** Called when the phone has closed a screen by a swipe. Late or repeated calls have no effect. */
export function removeSwipedScreen(entryId: string) {
  const place = find(tree, entryId);
  if (place && place.entry > 0) void truncateStack(place, place.entry - 1);
}

export function showModal(entry: Entry) {
  const layer = makeLayer(entry.id, [{ id: entry.id, entries: [entry] }], entry.options);
  const place = layer.onTop ? tree.layers.length : countNormalLayers(tree);
  commit(withLayers(tree, place, place, layer));
  // In browsers, the field gets its focus back after such a modal, but only if it still has the focus now. With a real
  // keyboard, this applies to all modals.
  if (Platform.OS === "web" && (layer.onTop || !hasScreenKeyboard())) return;
  // The keyboard is dismissed after the change, so that a field that loses the focus can check what has opened.
  Keyboard.dismiss();
}

/** Closes the modal that contains the screen, and all modals above it, because they were opened from it. */
export async function dismissModal(entryId: string | undefined) {
  const place = entryId === undefined ? null : find(tree, entryId);
  if (!place || place.layer === 0) return;
  const normalCount = countNormalLayers(tree);
  await commitAndWait(
    withLayers(tree, place.layer, place.layer < normalCount ? normalCount : tree.layers.length),
  );
}

export async function dismissAllModals() {
  const normalCount = countNormalLayers(tree);
  if (normalCount > 1) await commitAndWait(withLayers(tree, 1, normalCount));
}

export function showOverlay(entry: Entry) {
  commit({ ...tree, overlays: [...tree.overlays, entry] });
}

/** Whether the screen is still open, even if others cover it. */
export const isOpen = (entryId: string) => find(tree, entryId) !== null;

export const isOverlay = (entryId: string) => tree.overlays.some((entry) => entry.id === entryId);

export async function dismissOverlay(entryId: string) {
  await commitAndWait({ ...tree, overlays: tree.overlays.filter((entry) => entry.id !== entryId) });
}

export function selectTab(tabId: string) {
  const tabs = tree.layers.find((layer) => layer.stacks.some((stack) => stack.id === tabId));
  if (!tabs) return;
  const selectedTabIndex = tabs.stacks.findIndex((stack) => stack.id === tabId);
  if (selectedTabIndex === tabs.current) return;
  commit(withTab(tree, tabId));
  saveSelectedTab(tabId);
  emit("tabSelected", { selectedTabIndex, unselectedTabIndex: tabs.current });
}

export function setBadge(tabId: string, badge: string) {
  const tab = tree.layers.flatMap((layer) => layer.stacks).find((stack) => stack.id === tabId)?.tab;
  if (tab && tab.badge !== badge) commit(withBadge(tree, tabId, badge));
}

export function mergeOptions(entryId: string, options: ScreenOptions) {
  commit(withEntry(tree, entryId, (entry) => ({ ...entry, options: merge(entry.options, options) })));
}

// ---- back

/** While registered, `guard` is called first when the user goes back. If it returns true, the screen stays. */
export function addBackGuard(componentId: string, guard: () => boolean): () => void {
  const setGuarded = (guarded: boolean) =>
    commit(withEntry(tree, componentId, (entry) => ({ ...entry, guarded })));
  guards.set(componentId, guard);
  setGuarded(true);
  return () => {
    if (guards.get(componentId) !== guard) return;
    guards.delete(componentId);
    setGuarded(false);
  };
}

const questions = new Map<string, () => Promise<boolean>>();

/** While registered, `question` is asked before the user goes elsewhere. With false, the screen stays open. */
export function askBeforeLeaving(componentId: string, question: () => Promise<boolean>): () => void {
  questions.set(componentId, question);
  return () => {
    if (questions.get(componentId) === question) questions.delete(componentId);
  };
}

/** Asks all open screens, the uppermost first, whether they may close. */
export async function confirmLeavingAll(): Promise<boolean> {
  for (const { id } of getOpenScreens().reverse()) {
    if ((await questions.get(id)?.()) === false) return false;
  }
  return true;
}

/** The id for the guard of an open dialog, which is above everything else. */
export const DIALOG = "dialog";

/** Goes one step back, as with the back button of a phone or browser. Returns false if there is nothing to close. */
export function back(): boolean {
  const layer = tree.layers.at(-1);
  if (!layer) return false;
  const top = topEntry(layer);
  const guardIds = [top.id, ...tree.overlays.map((entry) => entry.id), DIALOG].reverse();
  if (guardIds.some((id) => guards.get(id)?.())) return true;
  if (countClosable(tree) === 0) return false;
  void (currentStack(layer).entries.length > 1 ? pop(top.id) : dismissModal(top.id));
  return true;
}

/** Closes a screen and everything opened from it, unless its guard keeps it open. */
export function leave(screenId: string) {
  if (guards.get(screenId)?.()) return;
  const place = find(tree, screenId);
  if (place) void (place.entry > 0 ? truncateStack(place, place.entry - 1) : dismissModal(screenId));
}

/** Handles Escape: goes back if a dialog, guarded overlay or sheet is open. Otherwise, returns false. */
export function escape(): boolean {
  const isDismissible =
    guards.has(DIALOG) || tree.overlays.some(({ guarded }) => guarded) || !!tree.layers.at(-1)?.over;
  return isDismissible && back();
}
