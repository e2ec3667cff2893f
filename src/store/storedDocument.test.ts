import type { RootState } from "./rootReducer";
import { createInitialState, rootReducer } from "./rootReducer";
import { documentToText, restoreDocument, textToDocument, toDocument } from "./storedDocument";
import { setCurrentYear } from "./views/actions";

test("the stored text matches the state after any changes of a large map", () => {
  let seed = 1;
  const random = (below: number) => (seed = (seed * 16807) % 2147483647) % below;
  const initial = createInitialState();
  const withChannels = (channels: object) =>
    ({
      ...initial,
      entities: { ...initial.entities, channels: { ...initial.entities.channels, channels } },
    }) as RootState;

  let map: Record<string, { name: string; version: number } | undefined> = {};
  for (let id = 0; id < 400; id++) map[`c${id}`] = { name: `频道 "${id}"`, version: 0 };
  for (let round = 1; round < 300; round++) {
    const key = `c${random(500)}`;
    map = { ...map };
    const change = random(4);
    if (change === 0) delete map[key];
    else if (change === 1) map[key] = undefined;
    else if (change === 2) map = { [`first${round}`]: { name: "", version: round }, ...map };
    else map[key] = { name: "改", version: round };

    const stored = JSON.parse(documentToText(toDocument(withChannels(map)))).entities.channels.channels;
    expect(JSON.stringify(stored)).toBe(JSON.stringify(map));
  }
});

const year = new Date().getFullYear();

test.each([
  ["the current year", year, new Date(year, 11, 31), year + 1],
  ["the old year, with the app still open in January", year, new Date(year + 1, 0, 1), year + 1],
  ["an earlier year", year - 1, new Date(year, 11, 31), year - 1],
  ["the next year", year + 1, new Date(year, 11, 31), year + 1],
])("a launch in January shows the right objective year after a look at %s", (_name, shown, leftAt, found) => {
  jest.useFakeTimers({ now: leftAt });
  const text = documentToText(toDocument(rootReducer(undefined, setCurrentYear(String(shown)))));
  jest.setSystemTime(new Date(year + 1, 0, 2));
  const restored = restoreDocument(createInitialState(), textToDocument(text));
  expect(restored.views.objective.currentYear).toBe(String(found));
  jest.useRealTimers();
});
