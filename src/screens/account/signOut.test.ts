import { logout } from "@/actions/session/signIn";
import { alert } from "@/navigation/alert";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { receivedGroupPendingIds, receivedPosts } from "@/store/posts/actions";
import type { StoredPost } from "@/store/posts/types";
import { addUnsentStep } from "@/store/steps/actions";
import { makeStore } from "@/testing/store";

import { signOut } from "./signOut";

jest.mock("@/actions/session/signIn");
jest.mock("@/navigation/alert");

const group = receivedGroupPendingIds({ id: "g", pending_ids: [-1] });
const message = batchActions([receivedPosts([{ id: -1, channel_id: "c" } as StoredPost], ""), group]);
const step = addUnsentStep({ id: "s", channelId: "c", content: "订会议室", hasFailed: true });

test.each<[string, Action[]]>([
  ["有消息尚未发送", [message]],
  ["有清单尚未发送", [step]],
  ["有消息和清单尚未发送", [message, step]],
])('a sign-out can be cancelled at the warning "%s"', async (title, actions) => {
  jest.mocked(alert).mockImplementation((_title, _text, buttons) => buttons?.[0]?.onPress?.());
  await makeStore(...actions).dispatch(signOut());
  expect(jest.mocked(alert).mock.lastCall?.[0]).toBe(title);
  expect(logout).not.toHaveBeenCalled();
});

test("a sign-out does not warn of a message that has already arrived", async () => {
  jest.mocked(logout).mockReturnValue(async () => ({ data: true }));
  await makeStore(group).dispatch(signOut());
  expect(logout).toHaveBeenCalled();
});
