/** Names of app events, see `AppEventBus`. They carry no channel id: the visible channel screen handles them. */
export const ChannelEvents = {
  POST_INPUT_CONTENT: "POST_INPUT_CONTENT",
  INSERT_TO_DRAFT: "insert_to_draft",
  /** Like `INSERT_TO_DRAFT`, for a composer that replies to a post. */
  INSERT_TO_COMMENT: "insert_to_comment",
  SCROLL_TO_BOTTOM: "scroll-to-bottom",
  POST_MULTI_SELECT: "POST_MULTI_SELECT",
  POST_MULTI_SELECT_ID: "POST_MULTI_SELECT_ID",
} as const;

/** The payload of `POST_INPUT_CONTENT`: a text that replaces the input's content, or a mention to insert. */
export type PostInputContent =
  { kind: "reedit"; message: string; mentionIds: string[] } | { kind: "mention"; userId: string };
