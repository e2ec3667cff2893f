import type { Post } from "@/records/messaging";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { receivedPosts } from "@/store/posts/actions";
import { getPost } from "@/store/posts/selectors";
import { makeStore } from "@/testing/makeStore";

import { handlePostUpdateStatusEvent } from "./postEvents";
import type { WebsocketMessage } from "../eventFamily";

test("a status event changes posts of the current enterprise only", async () => {
  const post = { id: 1, channel_id: "c", message: "hello", props: {} } as Post;
  const store = makeStore(checkoutEnterprise("e1"), receivedPosts([post], "me"));
  const tell = async (enterprise_id: string, done: boolean) => {
    const data = { enterprise_id, id: 1, props: { done } };
    await store.dispatch(handlePostUpdateStatusEvent({ data } as unknown as WebsocketMessage<never>));
    return getPost(store.getState(), 1);
  };
  expect(await tell("e1", true)).toMatchObject({ message: "hello", props: { done: true } });
  expect(await tell("e2", false)).toMatchObject({ props: { done: true } });
});
