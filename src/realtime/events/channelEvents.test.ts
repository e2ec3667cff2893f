import { receivedChannelList } from "@/store/channels/actions";
import { getChannel } from "@/store/channels/selectors";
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
  const data = { channel_id: "c1", pinned: true };
  const message = { event: "channel_pinned", data, broadcast: { enterprise_id } };
  await dispatch(handleEvent(message as WebsocketMessage));
  expect(getChannel(getState(), "c1")!.pinned).toBe(isPinned);
});
