import { getFilesInChannel, getImagesInChannel } from "@/actions/messaging/files/channelFiles";
import { Client1 } from "@/client/client1";
import type { FileInfo } from "@/records/messaging";
import { receivedFilesHistoryIds, removeFiles } from "@/store/files/actions";
import { getAllFiles, getFileIdsInChannel, getImageIdsInChannel } from "@/store/files/selectors";
import { receivedPosts } from "@/store/posts/actions";
import { getPost } from "@/store/posts/selectors";
import type { StoredPost } from "@/store/posts/types";
import { connectToEvents } from "@/testing/connectToEvents";

import { chats } from "../../../service/demo/people";
import { close } from "../socket";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

const channelId = chats.a;

test("a channel's files follow other users' changes, live and after a lost connection", async () => {
  const service = await connectToEvents();
  const store = await service.signIn("13800000001");
  const colleague = await service.signInOnOtherDevice("13800000002");
  const { token } = await service.dev<{ token: string }>("POST /session", { phone: "13800000002" });
  const upload = async (name: string, content: string, type = "text/plain") => {
    const form = new FormData();
    form.append("channel_id", channelId);
    form.append("file", new Blob([content], { type }), name);
    const headers = { Authorization: `BEARER ${token}` };
    const reply = await fetch(Client1.getFilesRoute(), { method: "POST", headers, body: form });
    const { file } = (await reply.json()) as { file: FileInfo };
    await colleague(`POST /channels/${channelId}/posts`, { pending_ids: [-file.id], file_ids: [file.id] });
    return file.id;
  };
  const first = await upload("报告.txt", "一");
  await store.dispatch(getFilesInChannel(channelId, 0, 10));
  await service.follow(store);
  const ids = () => getFileIdsInChannel(store.getState(), channelId);
  expect(ids()).toEqual([first]);

  const second = await upload("报告.txt", "二");
  await service.waitForResponses(store);
  expect(ids()).toEqual([second]);
  expect(getAllFiles(store.getState())[first]!.status).toBe("History");

  const post = { id: 900, channel_id: channelId, file: { id: first, name: "报告.txt" } } as StoredPost;
  const newest = { id: 901, channel_id: channelId, file: { id: second, name: "报告.txt" } } as StoredPost;
  store.dispatch(receivedPosts([post, newest], ""));
  await service.whileOffline(() => colleague(`POST /files/${second}/rename`, { name: "年报.txt" }));
  await service.waitForResponses(store);
  expect(getAllFiles(store.getState())[second]!.name).toBe("年报.txt");
  expect(getPost(store.getState(), 900)!.file!.name).toBe("年报.txt");

  await colleague(`DELETE /files/${second}`);
  await service.waitForResponses(store);
  expect(ids()).toEqual([first]);
  expect(getAllFiles(store.getState())[first]).toMatchObject({ status: "Normal", name: "年报.txt" });
  expect(getPost(store.getState(), 901)!.file!.status).toBe("Deleted");

  // A new version is deleted while the records of the earlier ones are still loading.
  store.dispatch(receivedFilesHistoryIds(channelId, first, []));
  store.dispatch(removeFiles([first]));
  await service.dev("POST /rules", { path: "/channels/*/files", hold: "former" });
  const third = await upload("报告.txt", "三");
  await service.waitForEvents(store);
  await colleague(`DELETE /files/${third}`);
  await service.waitForEvents(store);
  await service.dev("POST /rules/former/release");
  await service.waitForResponses(store);
  expect(ids()).toEqual([first]);

  const drawing = await upload("草图.svg", "<svg/>", "image/svg+xml");
  await store.dispatch(getImagesInChannel(channelId, 0, 10));
  const images = () => getImageIdsInChannel(store.getState(), channelId);
  expect(images()).toEqual([drawing]);
  await colleague(`DELETE /files/${drawing}`);
  await service.waitForResponses(store);
  expect(images()).toEqual([]);
  store.dispatch(close());
  await service.close();
});
