/**
 * The trees of tasks and objectives: parent id → ids of its children, in the order in which they are shown. A node can
 * have several parents. Parts that were loaded at different times can form a cycle for a moment, where the functions
 * below stop.
 */
export type Relations = Record<string, string[] | undefined>;

/** Adds the id and every id below it, with each child's whole subtree before the next child. */
export function getNodeChannelIds(relations: Relations, id: string | null | undefined, ids: Set<string>) {
  if (!id || ids.has(id)) return;
  ids.add(id);
  for (const childId of relations[id] ?? []) getNodeChannelIds(relations, childId, ids);
}

export function getChannelRelationIds(relations: Relations, id: string | null | undefined) {
  return id ? getChannelDescendantByChannelRelationsAndParentId(relations, id) : null;
}

export function getChannelDescendantByChannelRelationsAndParentId(relations: Relations, parentId: string) {
  const ids = new Set<string>();
  getNodeChannelIds(relations, parentId, ids);
  return [...ids];
}

/** Adds the ids without children, at or below the given id. */
export function getLeafChannelIds(relations: Relations, id: string | null | undefined, leafIds: Set<string>) {
  for (const nodeId of getChannelRelationIds(relations, id) ?? []) {
    if (!relations[nodeId]?.length) leafIds.add(nodeId);
  }
}

/** Returns the entries of the given ids and of all ids below them. */
export function getNodeRelationsSubset(relations: Relations, ids: string[] | null | undefined): Relations {
  const nodeIds = new Set<string>();
  for (const id of ids ?? []) getNodeChannelIds(relations, id, nodeIds);
  return Object.fromEntries([...nodeIds].flatMap((id) => (relations[id] ? [[id, relations[id]]] : [])));
}

/** Reverses the relations: child id → ids of its parents. */
export function getReverseRelations(relations: Relations) {
  const reverse: Record<string, string[]> = {};
  for (const [parentId, childIds] of Object.entries(relations)) {
    reverse[parentId] ??= [];
    for (const childId of childIds ?? []) (reverse[childId] ??= []).push(parentId);
  }
  return reverse;
}

/** Adds every path that leads to the id, from the top down to its parent. A node without parents has one empty path. */
export function getAllPathsFromRelations(
  reverse: Relations,
  id: string,
  paths: string[][],
  path: string[] = [],
) {
  const top = path[0] ?? id;
  const parentIds = reverse[top]?.filter((parentId) => parentId !== id && !path.includes(parentId));
  if (!parentIds?.length) paths.push(path);
  else for (const parentId of parentIds) getAllPathsFromRelations(reverse, id, paths, [parentId, ...path]);
}

export function getParentsPaths(reverse: Relations, ids: string[]) {
  const pathsById: Record<string, string[][]> = {};
  for (const id of ids) getAllPathsFromRelations(reverse, id, (pathsById[id] = []));
  return pathsById;
}

/** Returns the path that follows the first parent of each node. */
export function getFirstParentsPath(reverse: Relations, id: string) {
  const path: string[] = [];
  let parentId = reverse[id]?.[0];
  while (parentId && parentId !== id && !path.includes(parentId)) {
    path.unshift(parentId);
    parentId = reverse[parentId]?.[0];
  }
  return path;
}

export function getTopAncestorByReverseRelationsAndChildIds(reverse: Relations, ids: string[]) {
  const tops: Record<string, string[]> = {};
  for (const id of ids) {
    // In the reversed relations, the topmost nodes are the leaves.
    const topIds = new Set<string>();
    getLeafChannelIds(reverse, id, topIds);
    tops[id] = [...topIds];
  }
  return tops;
}

export type ChannelTree<T> = T & { children?: ChannelTree<T>[] };

/** Builds a tree from copies of the records, or returns null when there is no record for the id. */
export function constructChannelTree<T extends object>(
  id: string,
  relations: Relations,
  records: Record<string, T | undefined>,
  ancestorIds: readonly string[] = [],
): ChannelTree<T> | null {
  const record = records[id];
  if (!record || ancestorIds.includes(id)) return null;
  const childIds = relations[id];
  if (!childIds?.length) return { ...record };
  const path = [...ancestorIds, id];
  return {
    ...record,
    children: childIds.flatMap((childId) => constructChannelTree(childId, relations, records, path) ?? []),
  };
}
