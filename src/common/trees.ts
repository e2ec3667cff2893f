type NodeId = string | number;
interface TreeNode {
  id: NodeId;
  /** Null when there are none, as the service may send it. */
  children?: TreeNode[] | null;
}

/** A tree as two maps by node id: the nodes without their children, and the ids of each one's children. */
export interface FlatTree<T extends TreeNode> {
  idMap: Record<string, T | undefined>;
  idToChildIdsMap: Record<string, T["id"][] | undefined>;
}

export function handleTreeStruct<T extends TreeNode>(root: T): FlatTree<T> {
  const tree: FlatTree<T> = { idMap: {}, idToChildIdsMap: {} };
  const visit = ({ children, ...node }: T) => {
    const id: NodeId = node.id;
    const childNodes = (children ?? []) as T[];
    tree.idMap[id] = node as T;
    tree.idToChildIdsMap[id] = childNodes.map((child) => child.id);
    childNodes.forEach(visit);
  };
  visit(root);
  return tree;
}

/** Nests the nodes again. Returns the tree of the node `rootId`, or with 0 those of all nodes without a parent. */
export function constructTreeStruct<T extends TreeNode>(tree: FlatTree<T>, rootId: T["id"] = 0): T[] {
  const nodes: Record<string, T | undefined> = {};
  for (const [id, node] of Object.entries(tree.idMap)) if (node) nodes[id] = { ...node };

  const hasParent = new Set<string>();
  for (const [id, childIds = []] of Object.entries(tree.idToChildIdsMap)) {
    const node = nodes[id];
    if (!node) continue;
    node.children = childIds.flatMap((childId: NodeId) => nodes[childId] ?? []);
    for (const child of node.children) hasParent.add(String(child.id));
  }
  const isTop = (id: string) => (rootId === 0 ? !hasParent.has(id) : id === String(rootId));
  return Object.keys(tree.idToChildIdsMap).flatMap((id) => (isTop(id) && nodes[id]) || []);
}
