import type { RootState } from "./rootReducer";
import type { ChannelDraft } from "./views/types";

const getThisYear = () => String(new Date().getFullYear());

/** The year of the launch. If the app stays open after New Year, it still shows the old year's objectives. */
const startYear = getThisYear();

/** Returns the part of the state that the next launch restores. It never contains passwords or verification codes. */
export function toDocument({ app, entities, errors, views, websocket }: RootState) {
  const { typing, emojis, ...slices } = entities;
  const { nonExistentEmoji, ...knownEmojis } = emojis;
  const { root, files, channel, login, objective, ...otherViews } = views;
  const { loading, drafts, ...channelView } = channel;
  const { password, verifyCode, ...loginForm } = login;
  // The current year is the default and not stored, so that a launch after New Year shows the new year's objectives.
  const isChosenYear = ![startYear, getThisYear()].includes(objective.currentYear);
  const currentYear = isChosenYear ? objective.currentYear : undefined;
  return {
    app,
    entities: { ...slices, emojis: knownEmojis },
    errors,
    views: {
      ...otherViews,
      channel: channelView,
      login: loginForm,
      objective: { ...objective, currentYear },
    },
    websocket,
  };
}

type WholeDocument = ReturnType<typeof toDocument>;

/** The document as found on the device. Older versions of the app stored fewer fields, but also the drafts. */
export type StoredDocument = { [Slice in keyof WholeDocument]?: Partial<RootState[Slice]> };

/** Whether two documents contain the same references, compared down to the given number of levels. */
export function isSameDocument(one: unknown, other: unknown, levels = 3): boolean {
  if (one === other) return true;
  if (!levels || !isRecord(one) || !isRecord(other)) return false;
  const keys = Object.keys(one);
  return (
    keys.length === Object.keys(other).length &&
    keys.every((key) => isSameDocument(one[key], other[key], levels - 1))
  );
}

/** Converts the document to JSON, with sets as lists. Only entities that have changed are serialized again. */
export function documentToText({ entities, ...others }: WholeDocument): string {
  const text = JSON.stringify(others, (_key, value) => (value instanceof Set ? [...value] : value));
  return `${text.slice(0, -1)},"entities":${entitiesToText(entities)}}`;
}

/** The cached JSON of values in the store. It never becomes stale, because the store's values are immutable. */
const texts = new WeakMap<object, string>();

export function entitiesToText(value: unknown): string {
  if (typeof value !== "object" || value === null) return JSON.stringify(value);
  let text = texts.get(value);
  if (text === undefined) {
    if (value instanceof Set) text = JSON.stringify([...value]);
    else if (Array.isArray(value)) text = JSON.stringify(value);
    else text = recordToText(value);
    texts.set(value, text);
  }
  return text;
}

const PIECE_SIZE = 50;

function recordToText(record: object): string {
  const entries = Object.entries(record).filter(([, value]) => value !== undefined);
  const members =
    entries.length > PIECE_SIZE
      ? piecesToTexts(entries)
      : entries.map(([key, value]) => `${JSON.stringify(key)}:${entitiesToText(value)}`);
  let text = "";
  for (const member of members) text += text ? `,${member}` : member;
  return `{${text}}`;
}

type Entry = [key: string, value: unknown];

/** The cached JSON of consecutive entries of a large map, by the value of the first entry. */
const pieces = new WeakMap<object, { entries: Entry[]; text: string }>();

/** Serializes a large map in pieces, so that a changed record affects only the JSON of its neighbors. */
function piecesToTexts(entries: Entry[]): string[] {
  const found: string[] = [];
  for (let start = 0; start < entries.length;) {
    const first = entries[start]![1] as object;
    let piece = pieces.get(first);
    if (!piece?.entries.every(([key, value], i) => isSameEntry(entries[start + i], key, value))) {
      let end = start + 1;
      while (end < entries.length && end < start + PIECE_SIZE && !pieces.has(entries[end]![1] as object))
        end++;
      const pieceEntries = entries.slice(start, end);
      piece = { entries: pieceEntries, text: JSON.stringify(Object.fromEntries(pieceEntries)).slice(1, -1) };
      if (typeof first === "object" && first) pieces.set(first, piece);
    }
    found.push(piece.text);
    start += piece.entries.length;
  }
  return found;
}

const isSameEntry = (entry: Entry | undefined, key: string, value: unknown) =>
  !!entry && entry[1] === value && entry[0] === key;

export function textToDocument(text: string): StoredDocument {
  const document = JSON.parse(text) as StoredDocument;
  const roles = document.entities?.roles;
  if (roles?.authorisedTokens) roles.authorisedTokens = new Set(roles.authorisedTokens);
  for (const draft of Object.values(document.views?.channel?.drafts ?? {}) as ChannelDraft[]) {
    draft.mentionIds = new Set(draft.mentionIds);
  }
  return document;
}

/** Merges a document into the state of a new store. Fields that the document lacks keep their initial values. */
export function restoreDocument(state: RootState, document: StoredDocument = {}): RootState {
  return overlay(state, document, 3);
}

function overlay<T>(value: T, stored: unknown, levels: number): T {
  if (stored === undefined) return value;
  if (!levels || !isRecord(value) || !isRecord(stored)) return stored as T;
  const result: Record<string, unknown> = { ...value };
  for (const [key, member] of Object.entries(stored)) result[key] = overlay(result[key], member, levels - 1);
  return result as T;
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value) && !(value instanceof Set);
