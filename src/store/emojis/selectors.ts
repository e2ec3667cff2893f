import { createSelector } from "reselect";

import { arrToIdProfileRecord } from "../dataHelpers";
import type { RootState } from "../types";
import type { CustomEmoji } from "./reducer";

const noEmojis: Record<string, CustomEmoji | undefined> = {};

const getStoredEmojis = (state: RootState) => state.entities.emojis.customEmoji;

const listEmojis = (emojis: typeof noEmojis) => Object.values(emojis).flatMap((emoji) => emoji ?? []);

/** The custom emojis; none unless the service has enabled them. */
export const getCustomEmojis = (state: RootState) =>
  state.entities.general.config.EnableCustomEmoji === "true" ? getStoredEmojis(state) : noEmojis;

export const getCustomEmojisAsMap = createSelector(
  getCustomEmojis,
  (emojis) => new Map(listEmojis(emojis).map((emoji) => [emoji.id, emoji])),
);

/** Includes the stored emojis even if the service has not enabled them. */
export const getCustomEmojiIdsSortedByName = createSelector(getStoredEmojis, (emojis) =>
  listEmojis(emojis)
    .sort((one, other) => one.name.localeCompare(other.name))
    .map(({ id }) => id),
);

export const getCustomEmojisByName = createSelector(getCustomEmojis, (emojis): typeof noEmojis =>
  arrToIdProfileRecord(listEmojis(emojis), (emoji) => emoji.name),
);
