/** Files of channels, pictures of people and enterprises, attachments of feedback. */
import type { FastifyRequest } from "fastify";
import mime from "mime";
import { z } from "zod";

import { toList, toRecord } from "../../../src/common/parse";
import { Types } from "../../../src/constants/posts";
import type { Id } from "../../../src/records/common";
import type { FileInfo } from "../../../src/records/messaging";
import { ownChannel, ownWork, readableChannel, sees } from "../../core/access";
import type { Bytes, ChannelRow } from "../../core/data";
import { before, data, nextNumber, tick } from "../../core/data";
import type { Call } from "../../core/http";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { imageSize } from "../../core/imageSize";
import { addImage, filePicture } from "../../core/pictures";
import { isRotated, scaledSizes, scalePicture } from "../../core/scaledPictures";
import { numbers } from "../../core/shapes";

const extensionOf = (name: string) => /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase() ?? "";

/** Browsers cache files permanently, so an id must not stand for another file after a restart of the service. */
const firstId = Date.now();

/** Stores the bytes under a new id. The file is in no list until a post contains it. */
export function createFile(name: string, channel_id: Id, creator_id: Id, bytes: Bytes): FileInfo {
  const now = tick();
  const extension = extensionOf(name);
  const graphical = /^(image|video)\//.test(bytes.mime_type);
  const file: FileInfo = {
    id: firstId + nextNumber("files"),
    name,
    extension,
    size: Buffer.byteLength(bytes.content),
    mime_type: bytes.mime_type,
    graphical,
    ...(bytes.mime_type.startsWith("image/") && imageSize(Buffer.from(bytes.content))),
    ...(bytes.videoInfo && {
      width: bytes.videoInfo.width,
      height: bytes.videoInfo.height,
      duration: bytes.videoInfo.duration,
    }),
    status: "Init",
    version: 1,
    history_ids: [],
    previewable: graphical || /^(pdf|txt|md|docx?|xlsx?|pptx?)$/.test(extension),
    channel_id,
    creator_id,
    create_at: now,
    update_at: now,
  };
  data.files.set(file.id, file);
  data.fileBytes.set(file.id, bytes);
  return file;
}

export function copyFile(file: FileInfo, channelId: Id, userId: Id): FileInfo {
  const { width, height, duration } = file;
  const copy = createFile(file.name, channelId, userId, data.fileBytes.get(file.id)!);
  return Object.assign(copy, { width, height, duration });
}

/** Adds the file to its channel's list. A file with the same name becomes its previous version. */
export function publishFile(channel: ChannelRow, file: FileInfo, { silent = false } = {}): void {
  const previous = [...data.files.values()].find(
    (f) => f.channel_id === channel.id && f.name === file.name && f.status === "Normal" && f !== file,
  );
  if (previous) {
    Object.assign(previous, { status: "History", update_at: tick() });
    file.version = previous.version + 1;
    file.history_ids = [...previous.history_ids, previous.id];
  }
  Object.assign(file, { status: "Normal", channel_id: channel.id, update_at: tick() });
  if (silent) return;
  const { id: channel_id, enterprise_id, member_ids } = channel;
  const entry = { id: file.id, file, history_ids: file.history_ids };
  emit("files_normal", { to: member_ids, enterprise_id, channel_id }, { channel_id, files_normal: [entry] });
}

// --- Uploads ---

async function readForm(request: FastifyRequest) {
  const fields: Record<string, string> = {};
  let file: (Bytes & { name: string }) | undefined;
  for await (const part of request.parts()) {
    if (part.type === "field") {
      fields[part.fieldname] = String(part.value);
      continue;
    }
    const content = await part.toBuffer().catch(() => fail(413, "invalid_file_size"));
    const name = part.filename ?? "";
    const unknown = !part.mimetype || part.mimetype === "application/octet-stream";
    file = { name, content, mime_type: (unknown && mime.getType(name)) || part.mimetype };
  }
  if (!file?.content.length) return fail(400, "invalid_file_content");
  return { fields, file };
}

route("POST /files", async ({ userId, request }) => {
  const { fields, file } = await readForm(request);
  const channel = ownChannel(userId, fields.channel_id ?? "");
  if (file.name.length > 128) fail(400, "invalid_filename_length");
  if (extensionOf(file.name).length > 16) fail(400, "invalid_file_extension_length");
  const created = createFile(file.name, channel.id, userId, file);
  const { width, height } = created;
  if (width && (await isRotated(file))) Object.assign(created, { width: height, height: width });
  return { file: created };
});

route("POST /images/formal", async ({ request }) => {
  const { file } = await readForm(request);
  if (!file.mime_type.startsWith("image/")) fail(400, "invalid_file_content");
  return { image: addImage(file.content, file.mime_type) };
});

route("POST /feedbacks/upload", async ({ request }) => {
  await readForm(request);
  return { attachment: { id: nextNumber("attachments") } };
});

// --- Bytes ---

/** Pictures, video, audio and PDF can't run scripts. Types that end in "+xml", such as SVG, can, and don't match. */
const safeTypes = /^((image|video|audio)\/[\w.-]+|application\/pdf)$/;

/** Sends the bytes, or the part of them that a player requests. */
export function sendBytes({ request, reply }: Call<unknown>, { content, mime_type }: Bytes) {
  const bytes = Buffer.from(content);
  const range = /^bytes=(\d*)-(\d*)$/.exec(request.headers.range ?? "");
  reply.type(mime_type).headers({ "Accept-Ranges": "bytes", "X-Content-Type-Options": "nosniff" });
  // An uploaded file that is opened directly must not run as a page of this origin.
  if (!safeTypes.test(mime_type)) reply.header("Content-Security-Policy", "sandbox");
  if (!range) return reply.send(bytes);
  const last = bytes.length - 1;
  const start = range[1] ? Number(range[1]) : Math.max(0, bytes.length - Number(range[2]));
  const end = range[1] && range[2] ? Math.min(Number(range[2]), last) : last;
  if (start > end) return reply.status(416).header("Content-Range", `bytes */${bytes.length}`).send();
  return reply
    .status(206)
    .header("Content-Range", `bytes ${start}-${end}/${bytes.length}`)
    .send(bytes.subarray(start, end + 1));
}

/** The bytes of an id never change, so they can be cached, but only for the session that has loaded them. */
const allowCaching = ({ reply }: Call<unknown>) =>
  void reply.headers({ "Cache-Control": "private, max-age=31536000, immutable", Vary: "Cookie" });

/** Whether the user can read a bundle of messages with this file. Such a file stays readable after its deletion. */
const isInBundle = (userId: Id, file: FileInfo) =>
  [...data.channels.values()].some(
    ({ id, posts }) =>
      posts.some(
        ({ type, props }) =>
          type === Types.CustomCombine && toList(props.posts).some((post) => isFileOf(post, file)),
      ) && sees(userId, id),
  );

const isFileOf = (post: unknown, { id }: FileInfo) => toRecord(toRecord(post).file).id === id;

export function readableFile(userId: Id, id: string): FileInfo {
  const file = data.files.get(Number(id)) ?? fail(404, "not_found");
  const isDeleted = file.status === "Deleted";
  const isOpen = !isDeleted && (file.creator_id === userId || sees(userId, file.channel_id));
  if (isOpen || isInBundle(userId, file)) return file;
  return isDeleted ? fail(404, "not_found") : fail(403, "invalid_authority");
}

route("GET /files/:id", (call) => {
  const file = readableFile(call.userId, call.params.id);
  if (call.query.download) {
    const name = encodeURIComponent(file.name);
    call.reply.header("Content-Disposition", `attachment; filename*=UTF-8''${name}`);
  }
  allowCaching(call);
  return sendBytes(call, data.fileBytes.get(file.id)!);
});

for (const size of scaledSizes) {
  route(`GET /files/:id/${size}`, async (call) => {
    const file = readableFile(call.userId, call.params.id);
    const bytes = data.fileBytes.get(file.id)!;
    const picture = file.mime_type.startsWith("image/")
      ? bytes
      : (bytes.videoInfo?.poster ?? filePicture(file));
    const scaled = await scalePicture(picture, size);
    allowCaching(call);
    return sendBytes(call, scaled);
  });
}

// --- Lists ---

/** The current files of the channel, oldest first. */
function filesOf(userId: Id, channelId: Id, { graphical = false } = {}): FileInfo[] {
  readableChannel(userId, channelId);
  return [...data.files.values()].filter(
    (f) => f.channel_id === channelId && f.status === "Normal" && (f.graphical || !graphical),
  );
}

function after(files: FileInfo[], id: string, count: string): FileInfo[] {
  return files.filter((f) => f.id > Number(id)).slice(0, Number(count));
}

route("GET /channels/:c/files/:id/before/:n", ({ userId, params: { c, id, n } }) =>
  before(filesOf(userId, c), id, n),
);

route("POST /channels/:c/files", ({ userId, params, body }) => {
  readableChannel(userId, params.c);
  return body(numbers).flatMap((id) => {
    const file = data.files.get(id);
    return file?.channel_id === params.c ? [file] : [];
  });
});

const graphical = { graphical: true };

route("GET /channels/:c/images/:id/before/:n", ({ userId, params: { c, id, n } }) =>
  before(filesOf(userId, c, graphical), id, n),
);

route("GET /channels/:c/images/:id/after/:n", ({ userId, params: { c, id, n } }) =>
  after(filesOf(userId, c, graphical), id, n),
);

route("GET /channels/:c/images/:id/before/:n/after/:m", ({ userId, params: { c, id, n, m } }) => {
  const files = filesOf(userId, c, graphical);
  const middle = files.find((f) => f.id === Number(id)) ?? fail(404, "not_found");
  return { before: before(files, id, n), after: [middle, ...after(files, id, m)] };
});

// --- Changes ---

/** A file that the user may change, and its channel. Members may, and a task's creator even after leaving it. */
function changeableFile(userId: Id, id: string): [FileInfo, ChannelRow] {
  const file = data.files.get(Number(id)) ?? fail(404, "not_found");
  return [file, ownWork(userId, file.channel_id)];
}

route("POST /files/:id/rename", ({ userId, params, body }) => {
  const [file, channel] = changeableFile(userId, params.id);
  const { name } = body(z.object({ name: z.string() }));
  if (!name.trim() || name.length > 128) fail(400, "invalid_filename_length");
  const old_name = file.name;
  // Within a channel, all versions of a file have the same name.
  for (const post of channel.posts)
    if (post.file?.name === old_name) Object.assign(post, { message: name, update_at: tick() });
  for (const one of data.files.values())
    if (one.channel_id === channel.id && one.name === old_name && one.status !== "Init")
      Object.assign(one, { name, extension: extensionOf(name), update_at: tick() });
  const { id: channel_id, enterprise_id, member_ids } = channel;
  const payload = { id: file.id, name, old_name, channel_id };
  emit("file_rename", { to: member_ids, enterprise_id, channel_id }, payload);
  return file;
});

route("DELETE /files/:id", ({ userId, params }) => {
  removeFile(changeableFile(userId, params.id)[0]);
});

export function removeFile(file: FileInfo): void {
  if (file.status === "Deleted") return;
  const olderIds = file.status === "Normal" ? file.history_ids : [];
  const recovered = olderIds.map((id) => data.files.get(id)).findLast((one) => one?.status === "History");
  if (recovered) Object.assign(recovered, { status: "Normal", update_at: tick() });
  Object.assign(file, { status: "Deleted", update_at: tick() });
  const { id: channel_id, enterprise_id, member_ids } = data.channels.get(file.channel_id)!;
  const entry = { id: file.id, recover_id: recovered?.id ?? 0, recover_file: recovered };
  emit(
    "files_deleted",
    { to: member_ids, enterprise_id, channel_id },
    { channel_id, files_deleted: [entry] },
  );
}
