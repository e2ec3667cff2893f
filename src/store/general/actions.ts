import { GeneralTypes } from "@/constants/actionTypes";
import type { Ms } from "@/records/common";

/** The time up to which the app has received each of the service's two event queues. */
export interface LastEventAt {
  queueAt: Ms;
  overrideAt: Ms;
}

export const receivedLastEventAt = (lastEventAt: LastEventAt | undefined) => ({
  type: GeneralTypes.RECEIVED_LAST_EVENT_AT,
  lastEventAt,
});

type Creators = typeof import("./actions");

export type GeneralAction =
  | ReturnType<Creators[keyof Creators]>
  | { type: typeof GeneralTypes.CLIENT_CONFIG_RECEIVED; data: Record<string, string> }
  | { type: typeof GeneralTypes.RECEIVED_APP_STATE; data: boolean }
  | { type: typeof GeneralTypes.RECEIVED_APP_DEVICE_TOKEN; data: string }
  | { type: typeof GeneralTypes.RECEIVED_SERVER_VERSION; data: string }
  | { type: typeof GeneralTypes.RECEIVED_APP_CREDENTIALS; data: { url: string } }
  | { type: typeof GeneralTypes.CLEAR_VISITOR_DATA; data: { id: string } };
