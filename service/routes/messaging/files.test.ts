/** @jest-environment node */
import { forwardPost, getPostsBefore } from "@/actions/messaging/posts";
import { Client1 } from "@/client/client1";
import { getFileUrl } from "@/client/files";
import { connectToService } from "@/testing/connectToService";

import { fixedId } from "../../core/data";

test("who reads forwarded messages sees the files in them, too", async () => {
  const service = await connectToService();
  await service.dev("POST /reset", { seed: "demo" });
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
  await service.close();
});
