import { isSameArray, removeArrayFromArray } from "../dataHelpers";
import { reduceNextState } from "../reducerHelpers";
import type { PostBlock } from "./types";

/**
 * Whether this device has added the post to its run (see `newest`). A channel's runs never overlap, and only ids from
 * the service tell which posts lie between two runs: the position of a local post says nothing about its neighbors.
 */
const isLocal = (id: number, newest: number) => id < 0 || id > newest;

/** Adds a page from the service to the channel's runs and merges it with the runs that it touches. */
export function receivePage(blocks: PostBlock[], page: PostBlock): PostBlock[] {
  let run = page;
  let apart: PostBlock[] = [];
  const oldest = page.order.at(-1) ?? 0;
  // A post in the range of the page that is missing from the page does not exist on the service.
  const isGone = (id: number) => id >= oldest && id <= page.newest && !page.order.includes(id);
  for (const block of blocks) {
    if (meet(block, page)) {
      const order = block.order.filter((id) => isLocal(id, block.newest) || !isGone(id));
      run = join(order.length < block.order.length ? { ...block, order } : block, run);
      continue;
    }
    // A post that was sent from this device may have been in this run until the page shows its real position.
    const order = removeArrayFromArray(block.order, page.order);
    if (order.length || block.recent) apart.push(order === block.order ? block : { ...block, order });
  }

  const previous = run.recent && apart.find((block) => block.recent);
  if (previous) {
    // Posts that are still being sent move to the run that now contains the newest posts.
    const [local, known] = partition(previous.order, (id) => isLocal(id, previous.newest));
    const waiting = local.filter((id) => isLocal(id, run.newest));
    run = { ...run, order: [...waiting, ...run.order] };
    apart = apart.filter((block) => block !== previous);
    if (known.length) apart.push({ ...previous, order: known, recent: false });
  }
  return [...apart, run];
}

function meet(block: PostBlock, page: PostBlock) {
  const [oldest, pageOldest] = [block, page].map(({ order, newest }) =>
    order.findLast((id) => !isLocal(id, newest)),
  );
  return !!oldest && !!pageOldest && block.newest >= pageOldest && page.newest >= oldest;
}

function join(one: PostBlock, other: PostBlock): PostBlock {
  // Only the recent run contains posts that this device has added.
  const [run, added] = one.recent ? [one, other] : [other, one];
  const newest = Math.max(run.newest, added.newest);
  const order = addIds(run, added.order, newest);
  return reduceNextState(
    {
      order: isSameArray(order, run.order) ? run.order : order,
      newest,
      recent: one.recent || other.recent,
      oldest: one.oldest || other.oldest,
    },
    run,
  );
}

/** Merges ids into a run, newest first. A post added by this device stays directly above the same older post. */
function addIds(run: PostBlock, ids: number[], newest: number) {
  const order: number[] = [];
  let local: number[] = [];
  let next = 0;
  for (const id of run.order) {
    if (isLocal(id, newest)) {
      local.push(id);
      continue;
    }
    while (ids[next]! > id) order.push(ids[next++]!);
    // The position of a post that was sent from this device now comes from the service.
    if (ids[next] === id) next++;
    else if (isLocal(id, run.newest)) continue;
    order.push(...local, id);
    local = [];
  }
  return [...order, ...local, ...ids.slice(next)];
}

/**
 * Replaces the ids of pending posts by the ids that the service has given them. An id within the known part of the run
 * is left out, because the page that is being received contains it.
 */
export function replacePendingIds(block: PostBlock, answers: ReadonlyMap<number, number>): PostBlock {
  if (!block.order.some((id) => answers.has(id))) return block;
  const order = block.order.flatMap((id) => {
    const answer = answers.get(id) ?? id;
    return answer === id || answer > block.newest ? answer : [];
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
