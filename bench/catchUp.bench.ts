// What it costs to put 10,000 missed events into the store, against JSON.parse of the pages that they come in.
import "./nativeStub";

import type { UserDataItem } from "@/client/routes/system";
import { parseUserDataToWSMsg } from "@/realtime/eventFamily";
import { applyMissedEvents } from "@/realtime/missedEvents";
import type { Channel, ChannelPostSummary, Post } from "@/records/messaging";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { receivedChannelList, receivedPostChannelIds, receivedPostSummaries } from "@/store/channels/actions";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { receivedLastEventAt } from "@/store/general/actions";
import { receivedPosts } from "@/store/posts/actions";
import { rootReducer } from "@/store/rootReducer";

const list = <T>(length: number, make: (i: number) => T) => Array.from({ length }, (_, i) => make(i));
const textId = (kind: string, i: number) => `${i}`.padStart(26, kind);
const enterprise_id = textId("e", 1);
const people = list(12, (i) => textId("u", i));

/** The number of channels in the company. Posts and events are spread evenly over them. */
let channelCount = 0;
const channelOf = (i: number) => textId("c", i % channelCount);

const makePost = (id: number): Post => ({
  id,
  enterprise_id,
  channel_id: channelOf(id),
  user_id: people[id % 12]!,
  type: "custom_generic",
  message: "今天下午三点在二号会议室过一下进度，大家带上各自的数字。",
  props: {},
  create_at: id,
  update_at: id,
  status: "Normal",
  read: false,
  flagged: false,
  unread_count: 11,
});

const makeSummary = (i: number, version: number): ChannelPostSummary => ({
  channel_id: channelOf(i),
  version,
  unread_count: version % 20,
  unread_mention_count: 0,
  last_post: makePost(version),
  earliest_post: makePost(i % channelCount),
  earliest_unread_post: makePost(version - 20),
  last_read_post: makePost(version - 21),
});

const makeChannel = (i: number): Channel => ({
  id: textId("c", i),
  enterprise_id,
  type: "Task",
  name: `第 ${i} 项工作`,
  member_ids: people,
  pinned: false,
  notify_props: { disturbing: true },
  last_post_id: i,
  create_at: i,
  update_at: i,
});

/** Half of the events are new posts; the others are what people do with them and with the channels. */
const makeEvent = (i: number): [type: string, data: object] => {
  const channel_id = channelOf(i);
  const version = 100_000 + i;
  const channel_post_summary = makeSummary(i, version);
  const enterprise_post_summary = { enterprise_id, unread_count: i, unread_mention_count: 0, version };
  if (i % 2) return ["posted", { channel_id, channel_post_summary, enterprise_post_summary }];
  const post_ids = [i, i + 1];
  switch (i % 20) {
    case 0:
      return ["channel_update", { channel: makeChannel(i % channelCount) }];
    case 2:
      return ["channel_pinned", { channel_id, pinned: i % 3 === 0 }];
    case 4:
      return ["post_recall", { channel_id, post_id: i }];
    case 6:
    case 8:
      return ["post_read_sync", { channel_id, post_ids, channel_post_summary, enterprise_post_summary }];
    default:
      return ["post_read", { channel_id, post_id: i }];
  }
};

function prepare(channels: number) {
  channelCount = channels;
  const items = list(10_000, (i): UserDataItem => {
    const [type, data] = makeEvent(i);
    return {
      type,
      update_at: i,
      data: { enterprise_id, ...data },
      enterprise_id,
      channel_id: channelOf(i),
      user_id: "",
    };
  });
  const start = rootReducer(
    undefined,
    batchActions([
      checkoutEnterprise(enterprise_id),
      receivedChannelList(list(channels, makeChannel)),
      receivedPostChannelIds(list(channels, channelOf)),
      receivedPostSummaries(list(channels, (i) => makeSummary(i, i))),
      receivedPosts(list(2000, makePost), ""),
    ]),
  );
  return { pages: list(20, (i) => JSON.stringify(items.slice(i * 500, (i + 1) * 500))), start };
}

async function apply({ pages, start }: ReturnType<typeof prepare>) {
  let state = start;
  let dispatches = 0;
  const dispatch = (action: Action | (() => unknown)) => {
    // Thunks load data from the service, but here everything is already loaded.
    if (typeof action === "function") return { data: [], actions: [] };
    dispatches++;
    state = rootReducer(state, action);
    return action;
  };

  const messages = pages.flatMap((page) =>
    (JSON.parse(page) as UserDataItem[]).map((item) => parseUserDataToWSMsg(item)),
  );
  const from = performance.now();
  let isDone = false;
  let last = from;
  let longest = 0;
  const measureBlocking = () => {
    longest = Math.max(longest, performance.now() - last);
    last = performance.now();
    if (!isDone) setImmediate(measureBlocking);
  };
  measureBlocking();
  await applyMissedEvents(messages, receivedLastEventAt({ queueAt: 10_000, overrideAt: 10_000 }), {
    dispatch: dispatch as never,
    getState: () => state,
    throwIfCancelled: () => {},
    helloAt: 10_000,
  });
  const time = performance.now() - from;
  isDone = true;
  measureBlocking();
  return { time, longest, dispatches };
}

function parse(pages: string[]) {
  const from = performance.now();
  for (const page of pages) JSON.parse(page);
  return performance.now() - from;
}

const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)]!;

async function run(channels: number, rounds: number) {
  const prepared = prepare(channels);
  const baseline = median(list(15, () => parse(prepared.pages)));
  const runs = [];
  for (let i = 0; i < rounds; i++) runs.push(await apply(prepared));
  const time = median(runs.map((one) => one.time));
  const longest = median(runs.map((one) => one.longest));
  console.log(
    `10,000 missed events in ${channels} channels: ${time.toFixed(0)} ms, ${(time / baseline).toFixed(2)} times as long as JSON.parse of their pages; ` +
      `${runs[0]!.dispatches} dispatch, the thread blocked for ${longest.toFixed(0)} ms at most`,
  );
}

void run(400, 15).then(() => run(5000, 15));
