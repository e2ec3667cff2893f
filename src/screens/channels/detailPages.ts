import type { ComponentType } from "react";

import type { Id } from "@/records/common";
import type { Channel } from "@/records/messaging";

export interface DetailPageProps {
  /** The task or objective, which has the id of its channel. */
  channelId: Id;
  /** The part of the page to open first. */
  anchor?: string;
}

interface DetailPage {
  /** The name by which a channel is opened at this page. */
  key: string;
  Page: ComponentType<DetailPageProps>;
}

/** What lies one swipe beside the messages, by the kind of the channel. */
export const detailPages: Partial<Record<Channel["type"], DetailPage>> = {};
