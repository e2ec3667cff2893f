/** Names of app events, see `AppEventBus`. They name no channel: the channel screen that the user sees obeys. */
export const ChannelEvents = {
  POST_INPUT_CONTENT: "POST_INPUT_CONTENT",
  INSERT_TO_DRAFT: "insert_to_draft",
  /** The same for a composer that answers a post. */
  INSERT_TO_COMMENT: "insert_to_comment",
  SCROLL_TO_BOTTOM: "scroll-to-bottom",
  POST_MULTI_SELECT: "POST_MULTI_SELECT",
  POST_MULTI_SELECT_ID: "POST_MULTI_SELECT_ID",
} as const;

/** What POST_INPUT_CONTENT asks of the post input: another text, or a mention at the cursor. */
export type PostInputContent =
  { kind: "reedit"; message: string; mentionIds: string[] } | { kind: "mention"; userId: string };
