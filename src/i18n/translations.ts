import dayjs from "dayjs";

import { General } from "@/constants/general";

import { makeFormatter, type MessageTable } from "./formatter";
import englishTexts from "./tables/en.json";
import chinese from "./tables/zh-CN.json";

/** The fallback for locales that have no table. */
export const english: MessageTable = englishTexts;

interface LocaleData {
  table: MessageTable | (() => Promise<{ default: MessageTable }>);
  dates: () => unknown;
}

/* eslint-disable @typescript-eslint/no-require-imports -- a language's date formats are loaded when first used */
const locales: Record<string, LocaleData | undefined> = {
  de: { table: () => import("./tables/de.json"), dates: () => require("dayjs/locale/de") },
  es: { table: () => import("./tables/es.json"), dates: () => require("dayjs/locale/es") },
  fr: { table: () => import("./tables/fr.json"), dates: () => require("dayjs/locale/fr") },
  it: { table: () => import("./tables/it.json"), dates: () => require("dayjs/locale/it") },
  ja: { table: () => import("./tables/ja.json"), dates: () => require("dayjs/locale/ja") },
  ko: { table: () => import("./tables/ko.json"), dates: () => require("dayjs/locale/ko") },
  nl: { table: () => import("./tables/nl.json"), dates: () => require("dayjs/locale/nl") },
  pl: { table: () => import("./tables/pl.json"), dates: () => require("dayjs/locale/pl") },
  "pt-BR": { table: () => import("./tables/pt-BR.json"), dates: () => require("dayjs/locale/pt-br") },
  ro: { table: () => import("./tables/ro.json"), dates: () => require("dayjs/locale/ro") },
  ru: { table: () => import("./tables/ru.json"), dates: () => require("dayjs/locale/ru") },
  tr: { table: () => import("./tables/tr.json"), dates: () => require("dayjs/locale/tr") },
  uk: { table: () => import("./tables/uk.json"), dates: () => require("dayjs/locale/uk") },
  "zh-CN": { table: chinese, dates: () => require("dayjs/locale/zh-cn") },
  "zh-TW": { table: () => import("./tables/zh-TW.json"), dates: () => require("dayjs/locale/zh-tw") },
};
/* eslint-enable @typescript-eslint/no-require-imports */

const dataOf = (locale: string) => (Object.hasOwn(locales, locale) ? locales[locale] : undefined);

/** Loads the table of a locale, if necessary. If loading fails, the texts stay English until the next attempt. */
export async function loadTranslations(locale: string): Promise<void> {
  const data = dataOf(locale);
  if (typeof data?.table !== "function") return;
  try {
    data.table = (await data.table()).default;
  } catch {}
}

const tableOf = (locale: string) => {
  const table = dataOf(locale)?.table;
  return typeof table === "object" ? table : english;
};

/** Returns a text from the table of a locale, or from the English table until that one is loaded. */
export const getLocalizedMessage = (locale: string, id: string) => tableOf(locale)[id];

/** Returns the table of a locale, or the English one until that is loaded. Also sets the locale of formatted dates. */
export function getTranslations(locale: string): MessageTable {
  try {
    const data = dataOf(locale);
    locales[data ? locale : General.DEFAULT_LOCALE]?.dates();
    dayjs.locale((data ? locale : General.DEFAULT_LOCALE).toLowerCase());
    return tableOf(locale);
  } catch {
    return english;
  }
}

/** Returns a formatter for code outside components. Components use `useIntl`. */
export const getFormatter = (locale: string) => makeFormatter(locale, getTranslations(locale));
