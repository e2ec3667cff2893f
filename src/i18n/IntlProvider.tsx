import { createContext, useContext, useMemo, type ReactNode } from "react";

import { General } from "@/constants/general";

import { makeFormatter, type Formatter } from "./formatter";
import { getTranslations } from "./translations";

const IntlContext = createContext<Formatter | undefined>(undefined);

/** Gives everything inside it the texts and dates of a locale. */
export function IntlProvider({ locale, children }: { locale: string; children: ReactNode }) {
  const formatter = useMemo(() => makeFormatter(locale, getTranslations(locale)), [locale]);
  return (
    <IntlContext.Provider key={locale} value={formatter}>
      {children}
    </IntlContext.Provider>
  );
}

let standard: Formatter | undefined;

/** The formatter of the nearest provider; outside of any, that of the default locale. */
export function useIntl(): Formatter {
  const own = useContext(IntlContext);
  if (own) return own;
  return (standard ??= makeFormatter(General.DEFAULT_LOCALE, getTranslations(General.DEFAULT_LOCALE)));
}
