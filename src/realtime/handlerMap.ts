import { logError } from "@/store/errors/logError";
import type { Thunk } from "@/store/types";

import type { EventFamily, WebsocketMessage } from "./eventFamily";
import { channelEvents } from "./events/channelEvents";
import { connectionEvents } from "./events/connectionEvents";
import { departmentEvents } from "./events/departmentEvents";
import { enterpriseEvents } from "./events/enterpriseEvents";
import { entranceEvents } from "./events/entranceEvents";
import { fileEvents } from "./events/fileEvents";
import { guideEvents } from "./events/guideEvents";
import { inviteEvents } from "./events/inviteEvents";
import { noticeEvents } from "./events/noticeEvents";
import { objectiveEvents } from "./events/objectiveEvents";
import { postEvents } from "./events/postEvents";
import { progressEvents } from "./events/progressEvents";
import { taskEvents } from "./events/taskEvents";
import { userEvents } from "./events/userEvents";

/** All events that the app knows, by name. Any other is ignored. */
export const handlerMap: Partial<EventFamily> = {
  ...connectionEvents,
  ...postEvents,
  ...channelEvents,
  ...inviteEvents,
  ...enterpriseEvents,
  ...departmentEvents,
  ...fileEvents,
  ...guideEvents,
  ...noticeEvents,
  ...progressEvents,
  ...taskEvents,
  ...objectiveEvents,
  ...userEvents,
  ...entranceEvents,
};

/** Handles an event. Errors are only logged: they must neither stop the events that follow nor be shown to the user. */
export const handleEvent =
  (message: WebsocketMessage): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      const entry = handlerMap[message.event];
      if (entry) await dispatch(entry.handle(message as WebsocketMessage<never>));
    } catch (error) {
      void dispatch(logError(error as Error));
    }
  };
