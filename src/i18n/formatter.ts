import { IntlMessageFormat } from "intl-messageformat";

import english from "./tables/en.json";

/** Message id → text in ICU message syntax. */
export type MessageTable = Readonly<Record<string, string | undefined>>;

/** The English text is the fallback for other languages, so every id must have one. */
export type MessageId = keyof typeof english;

export interface MessageDescriptor {
  id: MessageId;
  /** The fallback if the table has no text for the id. Defaults to the English text. */
  defaultMessage?: string;
}

export type MessageValues<T = never> = Record<string, string | number | T>;

// The JavaScript engine of phones may lack `Intl.PluralRules`, without which texts with plurals cannot be
// formatted. The app's texts need only these two plural categories.
type PluralCategory = "one" | "other";
if (typeof Intl.PluralRules === "undefined")
  Object.defineProperty(Intl, "PluralRules", {
    configurable: true,
    value: class {
      private readonly english: boolean;
      constructor(locales?: string | string[]) {
        this.english = String(Array.isArray(locales) ? locales[0] : locales).startsWith("en");
      }
      select(count: number): PluralCategory {
        return this.english && count === 1 ? "one" : "other";
      }
    },
  });

/**
 * Whether the locale begins with a language code. `Intl` is not used for this check, because on iPhones an invalid
 * language tag such as "sv_SE" crashes the app.
 */
const isKnown = (locale: string) => /^[a-z]{2,3}(-|$)/i.test(locale);

export type Formatter = ReturnType<typeof makeFormatter>;

/** Creates a formatter that looks up texts in a locale's table and fills in their arguments. It never throws. */
export function makeFormatter(locale: string, table: MessageTable) {
  const known = isKnown(locale);
  const texts = known ? table : {};
  const language = known ? locale : "en";
  const parsed = new Map<string, IntlMessageFormat>();

  function format<T>(text: string | undefined, inLocale: string, values: MessageValues<T>) {
    if (text === undefined) return undefined;
    try {
      const key = `${inLocale}\n${text}`;
      let message = parsed.get(key);
      if (!message)
        parsed.set(key, (message = new IntlMessageFormat(text, inLocale, undefined, { ignoreTag: true })));
      return message.format<T>(values);
    } catch {
      return undefined;
    }
  }

  /** Like `formatMessage`, for values that are not text, such as React elements. */
  function formatParts<T>({ id, defaultMessage }: MessageDescriptor, values: MessageValues<T> = {}) {
    const text = texts[id];
    const standard = defaultMessage ?? (english as MessageTable)[id];
    const fallback = text ?? standard ?? id;
    if (!Object.keys(values).length) return fallback;
    return format(text, language, values) ?? format(standard, "en", values) ?? fallback;
  }

  return {
    locale,
    formatParts,
    formatMessage: (descriptor: MessageDescriptor, values?: MessageValues): string =>
      String(formatParts(descriptor, values)),
  };
}

/** Replaces a placeholder in a text that was read directly from a table. A "$" in the value has no special meaning. */
export const fillPlaceholder = (text: string, name: string, value: string) =>
  text.replace(`{${name}}`, () => value);
