import { formatTime } from "@/common/dates";
import { toList } from "@/common/parse";
import { getSingleName, type Named } from "@/domain/staffNames";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import type { Thunk } from "@/store/types";

export interface LineLink {
  text: string;
  /** The action of a press, or null for text that is only highlighted. */
  open: Thunk<unknown> | null;
  /** Whether the link is the purpose of the sentence and stands out more than other links. */
  isStrong?: boolean;
}

/** A sequence of plain texts and links. */
export type Sentence = (string | LineLink)[];

export interface SystemLine {
  sentence: Sentence;
  /** Whether the sentence is shown in full, regardless of its length. */
  whole?: boolean;
  /** A link that stays visible when the sentence is truncated. */
  after?: LineLink;
  /** Further lines under the sentence. */
  below?: Sentence[];
}

/** The data that a line needs besides its post. */
export interface LineContext {
  channelId: Id;
  currentUserId: Id;
  isMember: boolean;
  isCompanyChat: boolean;
  /** The channel itself and all channels under it. */
  descendantIds: Id[];
  /** The member who created the channel or wrote the recalled post. */
  person: StaffView | undefined;
}

/** Writes the line of a post. When it returns null, nothing is shown for the post. */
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
 * Builds a sentence with values of a post: texts, numbers, links and other sentences. People and channels are shown by
 * name. A value that the post lacks leaves a gap, and the rest of the sentence stays readable.
 */
export const say = (texts: TemplateStringsArray, ...values: unknown[]): Sentence =>
  texts.flatMap((text, i) => [text, ...toPieces(values[i])]).filter((piece) => piece !== "");

/** Converts a text, a number or a record with a name to a string. Everything else becomes an empty string. */
export const textOf = (value: unknown) => toPieces(value).join("");

export const link = (value: unknown, open: LineLink["open"]): LineLink => ({ text: textOf(value), open });

// --- Values of posts, which may be missing or malformed ---

export const namesOf = (people: unknown, separator = ", ") =>
  toList(people).map(textOf).filter(Boolean).join(separator);

export const timeOf = (value: unknown, pattern = "YYYY-MM-DD HH:mm") =>
  typeof value === "number" && value ? formatTime(value, pattern) : "-";

/** Returns `to` minus `from`, or 0 when one of them is not a number. Rounded, because 1.2 - 1 is 0.19999999999999996. */
export const difference = (from: unknown = 0, to: unknown = 0) =>
  Number(((to as number) - (from as number)).toFixed(3)) || 0;
