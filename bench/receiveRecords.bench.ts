// What it costs to receive 1,000 changed records into a map of 10,000, against one copy of that map.
import type { Channel, ChannelPostSummary, FileInfo } from "@/records/messaging";
import type { Action } from "@/store/action";
import { receivedChannelList, receivedPostSummaries, updateChannels } from "@/store/channels/actions";
import { reducer as channels } from "@/store/channels/reducer";
import { receivedFiles } from "@/store/files/actions";
import { reducer as files } from "@/store/files/reducer";
import { receivedPosts, updatePosts } from "@/store/posts/actions";
import { reducer as posts } from "@/store/posts/reducer";
import type { StoredPost } from "@/store/posts/types";

const list = <T>(length: number, make: (i: number) => T) => Array.from({ length }, (_, i) => make(i * 10));
const textId = (i: number) => `${i}`.padStart(26, "c");

const makePost = (update_at: number) => (i: number) =>
  ({
    id: 500_000 + i,
    channel_id: textId(i % 50),
    user_id: "u",
    message: "…",
    props: {},
    create_at: i,
    update_at,
  }) as StoredPost;
const makeFile = (i: number) => ({ id: 500_000 + i, name: "…", version: 1 }) as FileInfo;
const makeChannel = (i: number) => ({ id: textId(i), name: "…", last_post_id: i }) as Channel;
const makeSummary = (version: number) => (i: number) =>
  ({ channel_id: textId(i), version, unread_count: 1 }) as ChannelPostSummary;

const update = <T extends { id: string | number }>(records: T[], change: Partial<T>) =>
  Object.fromEntries(records.map(({ id }) => [id, change]));

function median(run: () => void) {
  const times = list(201, () => {
    const start = performance.now();
    run();
    return performance.now() - start;
  });
  return times.sort((a, b) => a - b)[100]!;
}

function measure<S>(
  name: string,
  reducer: (state: S | undefined, action: Action) => S,
  mapOf: (state: S) => object,
  full: Action,
  batch: Action,
) {
  const state = reducer(undefined, full);
  const copy = median(() => ({ ...mapOf(state) }));
  const receive = median(() => reducer(state, batch));
  console.log(
    `1,000 of 10,000 ${name}: ${receive.toFixed(2)} ms, ${(receive / copy).toFixed(2)} times as long as copying the map of all`,
  );
}

const allPosts = receivedPosts(list(10_000, makePost(1)), "");
measure("posts received", posts, (s) => s.posts, allPosts, receivedPosts(list(1_000, makePost(2)), "u"));
measure(
  "posts updated",
  posts,
  (s) => s.posts,
  allPosts,
  updatePosts(update(list(1_000, makePost(1)), { read: true })),
);
measure(
  "files received",
  files,
  (s) => s.files,
  receivedFiles("c", list(10_000, makeFile)),
  receivedFiles("c", list(1_000, makeFile)),
);
const allChannels = receivedChannelList(list(10_000, makeChannel));
measure(
  "channels received",
  channels,
  (s) => s.channels,
  allChannels,
  receivedChannelList(list(1_000, makeChannel)),
);
measure(
  "channels updated",
  channels,
  (s) => s.channels,
  allChannels,
  updateChannels(update(list(1_000, makeChannel), { pinned: true })),
);
measure(
  "summaries received",
  channels,
  (s) => s.summaries,
  receivedPostSummaries(list(10_000, makeSummary(1))),
  receivedPostSummaries(list(1_000, makeSummary(2))),
);
