import { receivedChannelList, receivedPostChannelIds } from "@/store/channels/actions";
import { getChannel, getPostChannelIds } from "@/store/channels/selectors";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { makeStore } from "@/testing/makeStore";
import { makeChannel } from "@/testing/records";

import type { WebsocketMessage } from "../eventFamily";
import { handleEvent } from "../handlerMap";

test.each([
  ["", true],
  ["e2", false],
])("a channel is pinned by an event of the enterprise '%s': %s", async (enterprise_id, isPinned) => {
  const { dispatch, getState } = makeStore(checkoutEnterprise("e1"), receivedChannelList([makeChannel()]));
  const data = { enterprise_id: "", channel_id: "c1", pinned: true };
  const message = { event: "channel_pinned", data, broadcast: { enterprise_id } };
  await dispatch(handleEvent(message as WebsocketMessage));
  expect(getChannel(getState(), "c1")!.pinned).toBe(isPinned);
});

test("the company chat stays in the list when it is unpinned", async () => {
  const chat = makeChannel({ id: "chat", type: "Default", last_post_id: 1, pinned: true });
  const { dispatch, getState } = makeStore(
    checkoutEnterprise("e1"),
    receivedChannelList([chat, makeChannel({ last_post_id: 2 })]),
    receivedPostChannelIds(["chat", "c1"]),
  );
  const data = { channel_id: "chat", pinned: false };
  await dispatch(handleEvent({ event: "channel_pinned", data, broadcast: {} } as WebsocketMessage));
  expect(getPostChannelIds(getState())).toEqual(["chat", "c1"]);
});
