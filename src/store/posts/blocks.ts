import { isSameArray, removeArrayFromArray } from "../dataHelpers";
import { reduceNextState } from "../reducerHelpers";
import type { PostBlock } from "./types";

/**
 * A channel's runs of posts never overlap. Which posts lie between two runs is told by the service's ids alone: what
 * this device put into a run (see `newest`) says nothing about its neighbours.
 */
const isLocal = (id: number, newest: number) => id < 0 || id > newest;

/** Adds a page from the service to the channel's runs and joins it with those that it meets. */
export function receivePage(blocks: PostBlock[], page: PostBlock): PostBlock[] {
  let run = page;
  let apart: PostBlock[] = [];
  const oldest = page.order.at(-1) ?? 0;
  // The service no longer has what the page lacks.
  const isGone = (id: number) => id >= oldest && id <= page.newest && !page.order.includes(id);
  for (const block of blocks) {
    if (meet(block, page)) {
      const order = block.order.filter((id) => isLocal(id, block.newest) || !isGone(id));
      run = join(order.length < block.order.length ? { ...block, order } : block, run);
      continue;
    }
    // A sent post may have stood here until the page tells its place.
    const order = removeArrayFromArray(block.order, page.order);
    if (order.length || block.recent) apart.push(order === block.order ? block : { ...block, order });
  }

  const previous = run.recent && apart.find((block) => block.recent);
  if (previous) {
    // Posts that are still being sent go along to the channel's new end.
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
  // Only the recent run holds posts of this device.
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

/** Merges two orders, newest first. A post of this device stays on top of the post that it stood on. */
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
    // A post that was sent from here has its place from the service now.
    if (ids[next] === id) next++;
    else if (isLocal(id, run.newest)) continue;
    order.push(...local, id);
    local = [];
  }
  return [...order, ...local, ...ids.slice(next)];
}

/**
 * Puts the service's ids in the place of the pending ones that they answer. An id within the known part of the run is
 * left out: it belongs to the page that is being received.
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
