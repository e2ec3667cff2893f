import { isSameArray, removeArrayFromArray } from "../dataHelpers";
import { reduceNextState } from "../reducerHelpers";
import type { PostBlock } from "./types";

/**
 * Whether this device has added the post to its block (see `newest`). A channel's blocks never overlap. Whether posts
 * are missing between two blocks can only be seen from ids of the service, not from the position of a local post.
 */
const isLocal = (id: number, newest: number) => id < 0 || id > newest;

/** Adds a page from the service to the channel's blocks and merges it with the blocks that it touches. */
export function receivePage(blocks: PostBlock[], page: PostBlock): PostBlock[] {
  let merged = page;
  let separateBlocks: PostBlock[] = [];
  const oldest = page.order.at(-1) ?? 0;
  // A post in the range of the page that is missing from the page does not exist on the service.
  const isDeleted = (id: number) => id >= oldest && id <= page.newest && !page.order.includes(id);
  for (const block of blocks) {
    if (overlap(block, page)) {
      const order = block.order.filter((id) => isLocal(id, block.newest) || !isDeleted(id));
      merged = mergeBlocks(order.length < block.order.length ? { ...block, order } : block, merged);
      continue;
    }
    // A post that was sent from this device may have been in this block until the page shows its real position.
    const order = removeArrayFromArray(block.order, page.order);
    if (order.length || block.recent)
      separateBlocks.push(order === block.order ? block : { ...block, order });
  }

  const previous = merged.recent && separateBlocks.find((block) => block.recent);
  if (previous) {
    // Posts that are still being sent move to the block that now contains the newest posts.
    const [local, known] = partition(previous.order, (id) => isLocal(id, previous.newest));
    const pendingIds = local.filter((id) => isLocal(id, merged.newest));
    merged = { ...merged, order: [...pendingIds, ...merged.order] };
    separateBlocks = separateBlocks.filter((block) => block !== previous);
    if (known.length) separateBlocks.push({ ...previous, order: known, recent: false });
  }
  return [...separateBlocks, merged];
}

function overlap(block: PostBlock, page: PostBlock) {
  const [oldest, pageOldest] = [block, page].map(({ order, newest }) =>
    order.findLast((id) => !isLocal(id, newest)),
  );
  return !!oldest && !!pageOldest && block.newest >= pageOldest && page.newest >= oldest;
}

function mergeBlocks(one: PostBlock, other: PostBlock): PostBlock {
  // Only the recent block contains posts that this device has added. If neither is recent, the stored one is the base:
  // it stays the same object when nothing changes, because a changed block requests its next page.
  const [base, added] = one.recent || !other.recent ? [one, other] : [other, one];
  const newest = Math.max(base.newest, added.newest);
  const order = addIds(base, added.order, newest);
  return reduceNextState(
    {
      order: isSameArray(order, base.order) ? base.order : order,
      newest,
      recent: one.recent || other.recent,
      oldest: one.oldest || other.oldest,
    },
    base,
  );
}

/** Merges ids into a block, newest first. A post added by this device stays directly above the same older post. */
function addIds(target: PostBlock, ids: number[], newest: number) {
  const order: number[] = [];
  let local: number[] = [];
  let next = 0;
  for (const id of target.order) {
    if (isLocal(id, newest)) {
      local.push(id);
      continue;
    }
    while (ids[next]! > id) order.push(ids[next++]!);
    // The position of a post that was sent from this device now comes from the service.
    if (ids[next] === id) next++;
    else if (isLocal(id, target.newest)) continue;
    order.push(...local, id);
    local = [];
  }
  return [...order, ...local, ...ids.slice(next)];
}

/**
 * Replaces the ids of pending posts by the ids that the service has given them. An id within the known part of the
 * block is left out, because the page that is being received contains it.
 */
export function replacePendingIds(block: PostBlock, sentIds: ReadonlyMap<number, number>): PostBlock {
  if (!block.order.some((id) => sentIds.has(id))) return block;
  const order = block.order.flatMap((id) => {
    const sentId = sentIds.get(id) ?? id;
    return sentId === id || sentId > block.newest ? sentId : [];
  });
  return { ...block, order };
}

export function removeFromBlocks(blocks: PostBlock[], postId: number): PostBlock[] {
  if (!blocks.some((block) => block.order.includes(postId))) return blocks;
  return blocks
    .map((block) => ({ ...block, order: block.order.filter((id) => id !== postId) }))
    .filter((block) => block.order.length || block.recent);
}

function partition<T>(list: T[], test: (item: T) => boolean): [T[], T[]] {
  return [list.filter(test), list.filter((item) => !test(item))];
}
