import { formatTime } from "@/common/dates";
import { toList } from "@/common/parse";
import { getSingleName, type Named } from "@/domain/staffNames";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import type { Thunk } from "@/store/types";

export interface LineLink {
  text: string;
  /** What a press does; null for words that only stand out. */
  open: Thunk<unknown> | null;
  /** The one thing that the sentence is there for. */
  isStrong?: boolean;
}

/** Plain text and links in turn. */
export type Sentence = (string | LineLink)[];

export interface SystemLine {
  sentence: Sentence;
  /** Shown in full, however long. */
  whole?: boolean;
  /** Stays visible when the sentence is cut. */
  after?: LineLink;
  /** Further lines under the sentence. */
  below?: Sentence[];
}

/** What a line needs to know besides its post. */
export interface LineContext {
  channelId: Id;
  currentUserId: Id;
  isMember: boolean;
  isCompanyChat: boolean;
  /** The channel itself and all channels under it. */
  descendantIds: Id[];
  /** Who created the channel or wrote the recalled post. */
  person: StaffView | undefined;
}

/** Nothing is drawn for a post whose line is null. */
export type LineWriter = (
  props: Record<string, unknown>,
  context: LineContext,
) => Sentence | SystemLine | null;

const isLink = (value: object): value is LineLink =>
  "open" in value && (typeof value.open === "function" || value.open === null);

function toPieces(value: unknown): Sentence {
  if (typeof value === "string" || typeof value === "number") return [String(value)];
  if (!value || typeof value !== "object") return [];
  if (Array.isArray(value)) return value.flatMap(toPieces);
  return isLink(value) ? [value] : toPieces(getSingleName(value as Named));
}

/**
 * A sentence with values of a post in it: texts, numbers, links, other sentences; people and channels stand there by
 * name. What a post lacks leaves a gap, and the rest of the sentence still reads.
 */
export const say = (texts: TemplateStringsArray, ...values: unknown[]): Sentence =>
  texts.flatMap((text, i) => [text, ...toPieces(values[i])]).filter((piece) => piece !== "");

/** A text, a number or a name; nothing for everything else. */
export const textOf = (value: unknown) => toPieces(value).join("");

export const link = (value: unknown, open: LineLink["open"]): LineLink => ({ text: textOf(value), open });

// --- Values of posts, in which nothing is certain ---

export const namesOf = (people: unknown, separator = ", ") =>
  toList(people).map(textOf).filter(Boolean).join(separator);

export const timeOf = (value: unknown, pattern = "YYYY-MM-DD HH:mm") =>
  typeof value === "number" && value ? formatTime(value, pattern) : "-";

/** How much `to` is above `from`; 0 when one of them is no number. */
export const difference = (from: unknown = 0, to: unknown = 0) => (to as number) - (from as number) || 0;
