/** Channels: the message tab, pins, muting, members. */
import type { Id } from "../../../src/records/common";
import type { Channel } from "../../../src/records/messaging";
import { assertStaff, readableChannel, sees, viewers } from "../../core/access";
import type { ChannelRow } from "../../core/data";
import { data, tick } from "../../core/data";
import { route } from "../../core/http";
import { emit } from "../../core/hub";
import { postsFor, readerOf } from "../../core/posts";
import { ids, termQuery } from "../../core/shapes";

export function channelView(channel: ChannelRow, userId: Id): Channel {
  const { posts: _, readers, ...rest } = channel;
  const reader = readers.get(userId);
  const task = data.tasks.get(channel.id);
  const { begin_at, end_at } = task ?? data.objectives.get(channel.id) ?? {};
  return {
    ...rest,
    pinned: reader?.pinned ?? false,
    notify_props: { disturbing: !reader?.muted },
    last_post_id: postsFor(channel, userId).at(-1)?.id ?? 0,
    ...(task && { status: task.status, instance_type: task.type }),
    begin_at,
    end_at,
  };
}

type NewChannel = Pick<ChannelRow, "id" | "enterprise_id" | "type" | "name"> & Partial<ChannelRow>;

export function createChannel(values: NewChannel): ChannelRow {
  const now = tick();
  const channel = {
    member_ids: [],
    create_at: now,
    update_at: now,
    posts: [],
    readers: new Map(),
    ...values,
  };
  data.channels.set(channel.id, channel);
  return channel;
}

// --- Lists ---

const ownChannels = (enterpriseId: Id, userId: Id) =>
  [...data.channels.values()].filter(
    (c) =>
      c.enterprise_id === enterpriseId &&
      c.member_ids.includes(userId) &&
      sees(userId, c.id) &&
      postsFor(c, userId).length,
  );

/** Sorts the company chat first, then the pinned channels if `pins` is set, and then by the last post, newest first. */
function sortChannels(channels: Channel[], pins = true): Channel[] {
  const rank = (c: Channel) => (c.type === "Default" ? 0 : pins && c.pinned ? 1 : 2);
  return channels.sort((a, b) => rank(a) - rank(b) || b.last_post_id - a.last_post_id);
}

const slicePage = <T>(list: T[], start: string, count: string) =>
  list.slice(Number(start), Number(start) + Number(count));

route("GET /enterprises/:e/real/channels/:start/:n", ({ userId, params: { e, start, n } }) => {
  assertStaff(e, userId);
  return slicePage(sortChannels(ownChannels(e, userId).map((c) => channelView(c, userId))), start, n);
});

for (const [path, unreadKey] of [
  ["unread", "unread"],
  ["unread/mention", "unreadMentions"],
] as const) {
  route(`GET /enterprises/:e/channels/${path}/:start/:n`, ({ userId, params: { e, start, n } }) => {
    assertStaff(e, userId);
    const unread = ownChannels(e, userId).filter((c) => readerOf(c, userId)[unreadKey].size);
    return slicePage(
      sortChannels(
        unread.map((c) => channelView(c, userId)),
        false,
      ),
      start,
      n,
    );
  });
}

route("GET /enterprises/:e/real/channels/:c", ({ userId, params }) =>
  channelView(readableChannel(userId, params.c), userId),
);

route("POST /enterprises/:e/real/channels", ({ userId, body }) =>
  body(ids)
    .filter((id) => sees(userId, id))
    .map((id) => channelView(data.channels.get(id)!, userId)),
);

route("POST /enterprises/:e/search/real_channels", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  const { term, start, count } = body(termQuery);
  const found = sortChannels(ownChannels(params.e, userId).map((c) => channelView(c, userId))).filter((c) =>
    c.name.toLowerCase().includes(term.toLowerCase()),
  );
  return found.slice(start, start + count);
});

// --- The reader's own settings ---

for (const [line, event, change, payload] of [
  ["PUT /channels/:c/pinned", "channel_pinned", { pinned: true }, { pinned: true }],
  ["DELETE /channels/:c/pinned", "channel_pinned", { pinned: false }, { pinned: false }],
  ["PUT /channels/:c/no_disturbing", "channel_disturbing", { muted: true }, { disturbing: false }],
  ["PUT /channels/:c/disturbing", "channel_disturbing", { muted: false }, { disturbing: true }],
] as const) {
  route(line, ({ userId, params }) => {
    const channel = readableChannel(userId, params.c);
    Object.assign(readerOf(channel, userId), change);
    const { id: channel_id, enterprise_id } = channel;
    emit(event, { to: [userId], enterprise_id, channel_id }, { channel_id, ...payload });
  });
}

// --- Members ---

/** Sets the members. For new ones, all earlier posts count as read. */
export function setMembers(channel: ChannelRow, ids: Id[]): void {
  channel.member_ids = [...new Set(ids)];
  channel.update_at = tick();
}

/** Sends the current channel to everybody who sees it. */
export function announceChannel(channel: ChannelRow): void {
  const { id: channel_id, enterprise_id } = channel;
  const to = new Set([...channel.member_ids, ...viewers(channel_id)]);
  emit("channel_update", { to, enterprise_id, channel_id }, (userId) => ({
    channel: channelView(channel, userId),
  }));
}
