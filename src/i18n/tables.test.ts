import { IntlMessageFormat } from "intl-messageformat";
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

import { makeFormatter, type MessageId } from "./formatter";

const folder = join(__dirname, "tables");
const tables = Object.fromEntries(
  readdirSync(folder).map((name) => [
    name.replace(".json", ""),
    JSON.parse(readFileSync(join(folder, name), "utf8")) as Record<string, string>,
  ]),
);
const { en, "zh-CN": chinese, ...others } = tables;

/** Throws if the text is not valid ICU message syntax. */
function placeholders(text = "") {
  const parts = new IntlMessageFormat(text, "en", undefined, { ignoreTag: true }).getAst();
  return [...new Set(parts.map((part) => (part.type && "value" in part ? part.value : "")))]
    .sort()
    .join(" ")
    .trim();
}

test.each(Object.entries(tables))("%s has no empty text and no wrong placeholder", (_, table) => {
  // English has some placeholders of its own.
  const model = table === en ? en : chinese;
  const wrong = Object.keys(table).filter(
    (id) => !table[id]?.trim() || placeholders(table[id]) !== placeholders(model?.[id]),
  );
  expect(wrong).toEqual([]);
});

test.each(Object.entries(others))("%s has the same ids as the other languages", (_, table) => {
  // Half of the languages lack this id, whose text is never shown.
  const ids = (of: object = {}) => Object.keys(of).filter((id) => id !== "mobile.managed.jailbreak");
  expect(ids(table)).toEqual(ids(others.de));
});

// The compiler accepts only the ids of the English table.
test.each([...Object.keys(tables), "sv", "sv_SE"])("%s shows a text for every id", (locale) => {
  const { formatMessage } = makeFormatter(locale, tables[locale] ?? {});
  const ids = Object.keys(en!) as MessageId[];
  expect(ids.filter((id) => [id, ""].includes(formatMessage({ id })))).toEqual([]);
});
