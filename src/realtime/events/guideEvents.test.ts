import { ackGuideItem } from "@/actions/system/guides";
import { resetCurrentGuideParams } from "@/store/guides/actions";
import { connectToService } from "@/testing/connectToService";

import type { WebsocketMessage } from "../eventFamily";
import { handleEvent } from "../handlerMap";

it("shows the introduction in a demo channel until the user has seen it", async () => {
  const service = await connectToService();
  const { dispatch, getState } = await service.signIn("13800000001");
  const announce = async () => {
    const message = { event: "guide_demo_created", data: { channel_id: "c" } } as WebsocketMessage;
    await dispatch(handleEvent(message));
    return getState().entities.guides.currentGuideParams;
  };
  expect(await announce()).toEqual({ channelId: "c", guideItemIds: [1, 2], guideIndex: 0 });

  dispatch(resetCurrentGuideParams());
  await service.dev("POST /rules", { path: "/guide_items/**", body: { status: "OK" } });
  await dispatch(ackGuideItem("Web-Video", "All"));
  expect(await announce()).toBeNull();
  await service.close();
});
