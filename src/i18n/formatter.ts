import { IntlMessageFormat } from "intl-messageformat";

import english from "./tables/en.json";

/** Message id → text in ICU message syntax. */
export type MessageTable = Readonly<Record<string, string | undefined>>;

/** The English text serves where the table of a language lacks one, so every id must have it. */
export type MessageId = keyof typeof english;

export interface MessageDescriptor {
  id: MessageId;
  /** For the few places that want another text than English where the table lacks one. */
  defaultMessage?: string;
}

export type MessageValues<T = never> = Record<string, string | number | T>;

// The phones' script engine may lack plural rules, without which no plural text formats. The app's
// plurals need no more than these two categories.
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
 * Whether it begins with a language. Not the engine is asked: on iPhones it ends the app over what is no language tag,
 * such as "sv_SE".
 */
const isKnown = (locale: string) => /^[a-z]{2,3}(-|$)/i.test(locale);

export type Formatter = ReturnType<typeof makeFormatter>;

/** Looks texts up in the table of a locale and fills their arguments. It never throws. */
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

  /** As `formatMessage`, for values that are more than text, such as interface elements. */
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

/** Puts a value into a text read straight from a table. A "$" in the value stays as it is. */
export const fillPlaceholder = (text: string, name: string, value: string) =>
  text.replace(`{${name}}`, () => value);
