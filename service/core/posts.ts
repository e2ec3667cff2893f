/**
 * Posts as each member sees them, and the summaries of channels.
 *
 * `addPost` stores a post and notifies the members. It also serves for system posts and those of the assistant.
 */
import { sees } from "./access";
import type { ChannelRow, PostRow, Reader } from "./data";
import { companyChat, data, nextNumber, nextVersion, personOf, tick } from "./data";
import { emit } from "./hub";
import { DefaultUserId } from "../../src/constants/general";
import type { Id, Ms } from "../../src/records/common";
import type { ChannelPostSummary, EnterprisePostSummary, FileInfo, Post } from "../../src/records/messaging";
import type { Person } from "../../src/records/organisation";

export function readerOf(channel: ChannelRow, userId: Id): Reader {
  const existing = channel.readers.get(userId);
  if (existing) return existing;
  const reader = {
    unread: new Set<number>(),
    unreadMentions: new Set<number>(),
    pinned: false,
    muted: false,
  };
  channel.readers.set(userId, reader);
  return reader;
}

// --- Views ---

export const isFor = (post: Pick<PostRow, "only_for">, userId: Id) =>
  !post.only_for || post.only_for.includes(userId);

export function postView(row: PostRow, userId: Id): Post {
  const { receiver_ids, flagged_by, only_for: _, ...post } = row;
  const channel = data.channels.get(row.channel_id)!;
  const unreadBy = (id: Id) => channel.readers.get(id)?.unread.has(row.id) ?? false;
  const view: Post = {
    ...post,
    read: !unreadBy(userId),
    flagged: flagged_by.has(userId),
    unread_count: receiver_ids.filter(unreadBy).length,
  };
  if (row.type === "custom_notice_sending") {
    const { version } = row.props.notice_sending as { version: number };
    const sendings = [...data.sendings.values()].filter((s) => s.version === version);
    const ownSending = sendings.find((s) => s.user_id === userId) ?? sendings[0];
    if (ownSending) view.props = { ...row.props, notice_sending: ownSending };
  }
  return view;
}

/** The posts of the channel that the user may see, oldest first. */
export const postsFor = (channel: ChannelRow, userId: Id) => channel.posts.filter((p) => isFor(p, userId));

const first = (ids: Set<number>) => ids.values().next().value;

export function channelSummary(channel: ChannelRow, userId: Id): ChannelPostSummary {
  const reader = readerOf(channel, userId);
  const posts = postsFor(channel, userId);
  const view = (row?: PostRow) => row && postView(row, userId);
  const byId = (id?: number) => view(id === undefined ? undefined : data.posts.get(id));
  return {
    channel_id: channel.id,
    version: nextVersion(),
    unread_count: reader.unread.size,
    unread_mention_count: reader.unreadMentions.size,
    last_post: view(posts.at(-1)),
    earliest_post: view(posts[0]),
    earliest_unread_post: byId(first(reader.unread)),
    earliest_unread_mention_post: byId(first(reader.unreadMentions)),
    last_read_post: byId(reader.last_read_id),
  };
}

export function enterpriseSummary(enterpriseId: Id, userId: Id): EnterprisePostSummary {
  let unread_count = 0;
  let unread_mention_count = 0;
  for (const channel of data.channels.values()) {
    if (channel.enterprise_id !== enterpriseId || !channel.member_ids.includes(userId)) continue;
    if (!sees(userId, channel.id)) continue;
    const reader = readerOf(channel, userId);
    unread_count += reader.unread.size;
    unread_mention_count += reader.unreadMentions.size;
  }
  return { enterprise_id: enterpriseId, unread_count, unread_mention_count, version: nextVersion() };
}

export const bothSummaries = (channel: ChannelRow, userId: Id) => ({
  channel_post_summary: channelSummary(channel, userId),
  enterprise_post_summary: enterpriseSummary(channel.enterprise_id, userId),
});

// --- Writing ---

export interface NewPost {
  user_id: Id;
  type: string;
  message?: string;
  props?: Record<string, unknown>;
  file?: FileInfo;
  pending_id?: number;
  create_at?: Ms;
  flagged_by?: Id[];
  /** When set, only these users see the post. */
  only_for?: Id[];
}

function mentionsOf(post: Pick<Post, "props">): Id[] {
  return ((post.props.mention_members as Person[] | undefined) ?? []).map((p) => p.user_id);
}

/** Stores a post without notifying anybody. This is for demo data only; all other code calls `addPost`. */
export function storePost(channel: ChannelRow, values: NewPost): PostRow {
  const { message = "", props = {}, create_at = tick(), flagged_by, ...rest } = values;
  const row: PostRow = {
    ...rest,
    id: nextNumber("posts"),
    enterprise_id: channel.enterprise_id,
    channel_id: channel.id,
    message,
    props,
    create_at,
    update_at: create_at,
    status: "Normal",
    receiver_ids: channel.member_ids.filter((id) => id !== values.user_id && isFor(values, id)),
    flagged_by: new Set(flagged_by),
  };
  channel.posts.push(row);
  data.posts.set(row.id, row);
  const mentioned = mentionsOf(row);
  for (const userId of row.receiver_ids) {
    const reader = readerOf(channel, userId);
    reader.unread.add(row.id);
    if (mentioned.includes(userId) || mentioned.includes("All")) reader.unreadMentions.add(row.id);
  }
  return row;
}

export function addPost(channel: ChannelRow, values: NewPost): PostRow {
  const row = storePost(channel, values);
  const { enterprise_id, id: channel_id } = channel;
  const to = channel.member_ids.filter((id) => isFor(row, id));
  emit("posted", { to, enterprise_id, channel_id, user_id: row.user_id }, (userId) => ({
    channel_id,
    ...bothSummaries(channel, userId),
  }));
  return row;
}

/** Adds a post of the assistant to the company chat. */
export function assistantPost(enterpriseId: Id, type: string, props: object, only_for?: Id[]): void {
  const chat = companyChat(enterpriseId);
  if (chat) addPost(chat, { user_id: DefaultUserId, type, props: { ...props }, only_for });
}

/** Returns the props in which a post stores the mentioned people. The id "All" stands for everybody. */
export function mentionProps(enterpriseId: Id, ids: Id[] = []) {
  const everybody = { user_id: "All", name: "所有人", nickname: "", avatar: undefined };
  const people = ids.map((id) => (id === "All" ? everybody : personOf(enterpriseId, id)));
  return people.length ? { mention_members: people.filter(Boolean) } : {};
}

export function recall(row: PostRow): void {
  Object.assign(row, { status: "Recall", update_at: tick() });
  const { enterprise_id, channel_id } = row;
  const to = data.channels.get(channel_id)!.member_ids;
  emit("post_recall", { to, enterprise_id, channel_id }, { channel_id, post_id: row.id });
}
