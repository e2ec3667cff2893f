import dayjs from "dayjs";

import { General } from "@/constants/general";

import type { MessageTable } from "./formatter";
import english from "./tables/en";

interface LocaleData {
  table?: () => { default: MessageTable };
  dates: () => unknown;
}

/* eslint-disable @typescript-eslint/no-require-imports -- a locale's data is read when it is first asked for */
const locales: Record<string, LocaleData | undefined> = {
  de: { dates: () => require("dayjs/locale/de") },
  es: { dates: () => require("dayjs/locale/es") },
  fr: { dates: () => require("dayjs/locale/fr") },
  it: { dates: () => require("dayjs/locale/it") },
  ja: { dates: () => require("dayjs/locale/ja") },
  ko: { dates: () => require("dayjs/locale/ko") },
  nl: { dates: () => require("dayjs/locale/nl") },
  pl: { dates: () => require("dayjs/locale/pl") },
  "pt-BR": { dates: () => require("dayjs/locale/pt-br") },
  ro: { dates: () => require("dayjs/locale/ro") },
  ru: { dates: () => require("dayjs/locale/ru") },
  tr: { dates: () => require("dayjs/locale/tr") },
  uk: { dates: () => require("dayjs/locale/uk") },
  "zh-CN": { table: () => require("./tables/zh-CN"), dates: () => require("dayjs/locale/zh-cn") },
  "zh-TW": { dates: () => require("dayjs/locale/zh-tw") },
};
/* eslint-enable @typescript-eslint/no-require-imports */

/** The message table of a locale. Dates are written in that locale from then on. */
export function getTranslations(locale: string): MessageTable {
  try {
    const data = Object.hasOwn(locales, locale) ? locales[locale] : undefined;
    locales[data ? locale : General.DEFAULT_LOCALE]?.dates();
    dayjs.locale((data ? locale : General.DEFAULT_LOCALE).toLowerCase());
    return data?.table?.().default ?? english;
  } catch {
    return english;
  }
}
