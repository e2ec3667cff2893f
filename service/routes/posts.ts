/** Reading, sending, forwarding and recalling posts. */
import { z } from "zod";

import type { Id } from "../../src/records/common";
import type { FileInfo } from "../../src/records/messaging";
import { assertStaff, ownChannel, readableChannel, sees } from "../core/access";
import type { ChannelRow, PostRow } from "../core/data";
import { before, data, isStaff, personOf, tick } from "../core/data";
import { copyFile, publishFile, removeFile } from "./messaging/files";
import { addMentioned } from "./messaging/members";
import { fail, route } from "../core/http";
import { emit } from "../core/hub";
import {
  addPost,
  bothSummaries,
  channelSummary,
  enterpriseSummary,
  isFor,
  mentionProps,
  postsFor,
  postView,
  readerOf,
  recall,
} from "../core/posts";
import { ids, numbers } from "../core/shapes";

/** Marks posts as read, and returns those that were unread until now. */
function markRead(channel: ChannelRow, userId: Id, postIds: Iterable<number>): PostRow[] {
  const reader = readerOf(channel, userId);
  const now = tick();
  const read: PostRow[] = [];
  for (const id of postIds) {
    const row = data.posts.get(id);
    if (!row || !reader.unread.delete(id)) continue;
    reader.unreadMentions.delete(id);
    reader.last_read_id = Math.max(reader.last_read_id ?? 0, id);
    row.update_at = now;
    read.push(row);
  }
  return read;
}

// --- Routes ---

function readablePost(userId: Id, id: string): PostRow {
  const row = data.posts.get(Number(id)) ?? fail(404, "not_found");
  readableChannel(userId, row.channel_id);
  return isFor(row, userId) ? row : fail(404, "not_found");
}

/** The first `count` posts after `id`, newest first. */
function after(posts: PostRow[], id: number, count: number): PostRow[] {
  return posts
    .filter((p) => p.id > id)
    .slice(0, count)
    .reverse();
}

const views = (rows: PostRow[], userId: Id) => rows.map((row) => postView(row, userId));

route("GET /channels/:c/posts/:id/before/:n", ({ userId, params }) => {
  const posts = postsFor(readableChannel(userId, params.c), userId);
  return views(before(posts, params.id, params.n), userId);
});

route("GET /channels/:c/posts/:id/after/:n", ({ userId, params }) => {
  const posts = postsFor(readableChannel(userId, params.c), userId);
  return views(after(posts, Number(params.id), Number(params.n)), userId);
});

route("GET /channels/:c/posts/:id/before/:n/after/:m", ({ userId, params }) => {
  const posts = postsFor(readableChannel(userId, params.c), userId);
  const id = Number(params.id);
  const middle = posts.find((p) => p.id === id) ?? fail(404, "not_found");
  return {
    before: views([middle, ...before(posts, id, params.n)], userId),
    after: views(after(posts, id, Number(params.m)), userId),
  };
});

route("GET /channels/:c/posts/flagged/:id/before/:n", ({ userId, params }) => {
  const posts = postsFor(readableChannel(userId, params.c), userId).filter((p) => p.flagged_by.has(userId));
  return views(before(posts, params.id, params.n), userId);
});

route("POST /channels/:c/posts", ({ userId, params, body }) => {
  const channel = ownChannel(userId, params.c);
  const sent = body(
    z.object({
      pending_ids: numbers.default([]),
      message: z.string().default(""),
      mention_ids: ids.default([]),
      file_ids: numbers.default([]),
    }),
  );
  const { message, file_ids } = sent;
  if (message.trim().length > 4000 || (!message && !file_ids.length)) fail(400, "invalid_message");
  const files = file_ids.map((id) => {
    const file = data.files.get(id);
    return file?.creator_id === userId ? file : fail(400, "invalid_file_id");
  });
  const pendingIds = [...sent.pending_ids];

  // A client that got no response sends its posts again. Those that arrived the first time are not posted twice.
  const findOrWrite = (write: (pending_id?: number) => PostRow) => {
    const pendingId = pendingIds.shift();
    const existing = channel.posts.find(
      (p) => pendingId && p.pending_id === pendingId && p.user_id === userId,
    );
    return existing ?? write(pendingId);
  };
  const rows: PostRow[] = [];
  if (message) {
    const props = mentionProps(channel.enterprise_id, sent.mention_ids);
    rows.push(
      findOrWrite((pending_id) => {
        addMentioned(channel, userId, sent.mention_ids);
        return addPost(channel, { user_id: userId, type: "custom_generic", message, props, pending_id });
      }),
    );
  }
  for (const file of files)
    rows.push(findOrWrite((pending_id) => addFilePost(channel, userId, file, pending_id)));
  return views(rows, userId);
});

function addFilePost(channel: ChannelRow, userId: Id, file: FileInfo, pending_id?: number): PostRow {
  publishFile(channel, file);
  return addPost(channel, { user_id: userId, type: "custom_file", message: file.name, file, pending_id });
}

route("POST /channels/:c/posts/read", ({ userId, params, body }) => {
  const channel = readableChannel(userId, params.c);
  const { enterprise_id, id: channel_id } = channel;
  const target = { enterprise_id, channel_id, user_id: userId };
  const read = markRead(channel, userId, body(numbers));
  const summaries = bothSummaries(channel, userId);
  if (read.length) {
    const post_ids = read.map((p) => p.id);
    emit(
      "post_read_sync",
      { ...target, to: [userId] },
      { channel_id, ...bothSummaries(channel, userId), post_ids },
    );
  }
  for (const { id, user_id } of read) {
    emit("post_read", { ...target, to: [user_id] }, { channel_id, post_id: id });
  }
  return summaries;
});

route("PUT /posts/:id/recall", ({ userId, params }) => {
  const row = readablePost(userId, params.id);
  if (row.user_id !== userId) fail(403, "invalid_authority");
  // Otherwise the file would stay in the channel's lists.
  if (row.file) removeFile(row.file);
  recall(row);
});

for (const [method, flagged] of [
  ["PUT", true],
  ["DELETE", false],
] as const) {
  route(`${method} /posts/:id/flagged`, ({ userId, params }) => {
    const row = readablePost(userId, params.id);
    if (flagged) row.flagged_by.add(userId);
    else row.flagged_by.delete(userId);
    row.update_at = tick();
    const { enterprise_id, channel_id } = row;
    emit(
      "posts_flagged",
      { to: [userId], enterprise_id, channel_id },
      { channel_id, post_ids: [row.id], flagged },
    );
  });
}

route("GET /posts/:id/reader_info", ({ userId, params }) => {
  const row = readablePost(userId, params.id);
  const { readers } = data.channels.get(row.channel_id)!;
  const unread = (id: Id) => readers.get(id)?.unread.has(row.id) ?? false;
  return {
    read_member_ids: row.receiver_ids.filter((id) => !unread(id)),
    unread_member_ids: row.receiver_ids.filter(unread),
  };
});

const forwarding = z.object({ target_channel_ids: ids, mode: z.enum(["Each", "Combine"]) });

function forward(
  source: ChannelRow,
  userId: Id,
  rows: PostRow[],
  { target_channel_ids, mode }: z.infer<typeof forwarding>,
): void {
  for (const target of target_channel_ids.map((id) => ownChannel(userId, id))) {
    if (mode === "Combine") {
      const people = rows.map((p) => [p.user_id, personOf(source.enterprise_id, p.user_id)]);
      const props = {
        origin_channel_name: source.name,
        // A copy, so that the posts in the bundle stay as they are, whatever happens to their files.
        posts: structuredClone(views(rows, userId)),
        users: Object.fromEntries(people),
      };
      const message = JSON.stringify(rows.map((p) => p.message));
      addPost(target, { user_id: userId, type: "custom_combine", message, props });
      continue;
    }
    for (const { type, message, props, file } of rows) {
      if (file) addFilePost(target, userId, copyFile(file, target.id, userId));
      else addPost(target, { user_id: userId, type, message, props: structuredClone(props) });
    }
  }
}

const forwardable = (source: ChannelRow, userId: Id) =>
  postsFor(source, userId).filter(({ status, file }) => status === "Normal" && file?.status !== "Deleted");

route("POST /channels/:c/posts/forward", ({ userId, params, body }) => {
  const source = readableChannel(userId, params.c);
  const sent = body(forwarding.extend({ post_ids: numbers }));
  const rows = forwardable(source, userId).filter((p) => sent.post_ids.includes(p.id));
  if (!rows.length || rows.length !== new Set(sent.post_ids).size) fail(400, "invalid_post_id");
  forward(source, userId, rows, sent);
});

route("POST /channels/:c/files/forward", ({ userId, params, body }) => {
  const source = readableChannel(userId, params.c);
  const sent = body(forwarding.extend({ file_ids: numbers }));
  const rows = forwardable(source, userId).filter((p) => p.file && sent.file_ids.includes(p.file.id));
  if (!rows.length || rows.length !== new Set(sent.file_ids).size) fail(400, "invalid_file_id");
  forward(source, userId, rows, sent);
});

/** Whether a search finds the post. Only posts that people have sent are found, by their text or file name. */
export const matchesTerm = ({ status, type, message, file }: PostRow, term: string) =>
  status === "Normal" &&
  type.startsWith("custom_") &&
  [message, file?.name].some((text) => text?.toLowerCase().includes(term.toLowerCase()));

route("POST /channels/:c/search/posts", ({ userId, params, body }) => {
  const { term, id, count } = body(z.object({ term: z.string(), id: z.int(), count: z.int() }));
  const found = postsFor(readableChannel(userId, params.c), userId).filter((post) => matchesTerm(post, term));
  return views(before(found, id, count), userId);
});

// --- Summaries ---

route("POST /enterprises/:e/channels/posts/summaries", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  return body(ids)
    .filter((id) => sees(userId, id))
    .map((id) => channelSummary(data.channels.get(id)!, userId));
});

route("POST /enterprises/posts/summaries", ({ userId, body }) =>
  body(ids)
    .filter((id) => isStaff(id, userId))
    .map((id) => enterpriseSummary(id, userId)),
);
