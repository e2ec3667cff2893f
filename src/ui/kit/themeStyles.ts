import { StyleSheet } from "react-native";
import type { Theme } from "@/constants/theme";

/** Builds the styles once per theme object: the last theme and its styles are kept. */
export function makeStyleFromTheme<S>(build: (theme: Theme) => S): (theme: Theme) => S {
  let last: { theme: Theme; styles: S } | undefined;
  return (theme) => {
    if (last?.theme !== theme) last = { theme, styles: build(theme) };
    return last.styles;
  };
}

export function makeStyleSheetFromTheme<S extends StyleSheet.NamedStyles<S>>(
  build: (theme: Theme) => S & StyleSheet.NamedStyles<S>,
): (theme: Theme) => S {
  return makeStyleFromTheme((theme) => StyleSheet.create(build(theme)));
}
