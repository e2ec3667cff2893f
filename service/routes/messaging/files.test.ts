import { deleteFile, getFilesInChannel, renameFile } from "@/actions/messaging/files/channelFiles";
import { forwardPost, recallPost } from "@/actions/messaging/postChanges";
import { getPostsBefore } from "@/actions/messaging/postPages";
import { Client1 } from "@/client/client1";
import { getFileUrl } from "@/client/files";
import type { FileInfo } from "@/records/messaging";
import { connectToService } from "@/testing/connectToService";

import { fixedId } from "../../core/data";

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => {
  service = await connectToService();
  await service.dev("POST /reset", { seed: "demo" });
});
afterAll(() => service.close());

test("a forwarded file can be read in the target channel, even after the original is deleted", async () => {
  const [from, to] = [fixedId("mobile"), fixedId("website")];
  const forwarder = await service.signIn("13800000001");
  const { data: posts = [] } = await forwarder.dispatch(getPostsBefore(from, 0, 60));
  const { id, file } = posts.find((post) => post.file)!;
  const url = getFileUrl(file!.id);
  const read = async () => (await fetch(url, { headers: Client1.getAuthHeaders(url) })).status;

  await service.signIn("13800000008");
  expect(await read()).toBe(403);
  await service.signIn("13800000001", forwarder);
  const { error } = await forwarder.dispatch(
    forwardPost(from, { target_channel_ids: [to], post_ids: [id], mode: "Combine" }),
  );
  expect(error).toBeUndefined();
  await service.signIn("13800000008");
  expect(await read()).toBe(200);

  // A forwarded file stays after its original has been deleted.
  const author = await service.signIn("13800000001");
  await author.dispatch(deleteFile(file!.id));
  const { data: [bundle] = [] } = await author.dispatch(getPostsBefore(to, 0, 1));
  expect(bundle!.props.posts).toMatchObject([{ file: { status: "Normal" } }]);
  await service.signIn("13800000008");
  expect(await read()).toBe(200);
});

test.each([
  ["page.xml", "text/xml", "sandbox"],
  ["page.xhtml", "application/xhtml+xml", "sandbox"],
  ["drawing.svg", "image/svg+xml", "sandbox"],
  ["notes.pdf", "application/pdf", null],
  ["photo.png", "image/png", null],
])("an upload is sandboxed only if a browser could run it as a page: %s", async (name, type, policy) => {
  await service.signIn("13800000001");
  const form = new FormData();
  form.append("channel_id", fixedId("mobile"));
  form.append("file", new Blob(["<script/>"], { type }), name);
  const headers = Client1.getAuthHeaders(Client1.getFilesRoute());
  const uploaded = await fetch(Client1.getFilesRoute(), { method: "POST", headers, body: form });
  const { file } = (await uploaded.json()) as { file: FileInfo };
  const opened = await fetch(getFileUrl(file.id), { headers });
  expect(opened.headers.get("content-security-policy")).toBe(policy);
});

test("a deleted file cannot be forwarded", async () => {
  const { dispatch } = await service.signIn("13800000001");
  const from = fixedId("mobile");
  const { data: posts = [] } = await dispatch(getPostsBefore(from, 0, 60));
  const { id, file } = posts.find((post) => post.file)!;
  await dispatch(deleteFile(file!.id));
  for (const mode of ["Each", "Combine"] as const) {
    const forward = { target_channel_ids: [fixedId("website")], post_ids: [id], mode };
    expect((await dispatch(forwardPost(from, forward))).error?.server_error_id).toBe("invalid_post_id");
  }
});

test("recalling a file restores its previous version, under the current name", async () => {
  const { dispatch } = await service.signIn("13800000001");
  const [from, to] = [fixedId("mobile"), fixedId("website")];
  const { data: posts = [] } = await dispatch(getPostsBefore(from, 0, 60));
  const { id } = posts.find(({ file }) => file?.status === "Normal")!;
  const send = async () => {
    await dispatch(forwardPost(from, { target_channel_ids: [to], post_ids: [id], mode: "Each" }));
    return (await dispatch(getPostsBefore(to, 0, 1))).data![0]!;
  };
  const newest = async () => (await dispatch(getFilesInChannel(to, 0, 1))).data![0];
  const [former, latest] = [await send(), await send()];
  await dispatch(renameFile(latest.file!.id, "定稿"));
  expect(await newest()).toMatchObject({ id: latest.file!.id, name: "定稿" });
  await dispatch(recallPost(latest.id));
  expect(await newest()).toMatchObject({ id: former.file!.id, name: "定稿" });
  await dispatch(recallPost(former.id));
  expect((await newest())?.name).not.toBe("定稿");
});
