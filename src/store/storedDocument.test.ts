import type { RootState } from "./rootReducer";
import { createInitialState, rootReducer } from "./rootReducer";
import { documentToText, restoreDocument, textToDocument, toDocument } from "./storedDocument";
import { setCurrentYear } from "./views/actions";

test("the text holds the present entities after any changes of a large map", () => {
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

test.each([
  ["2026", "2027"],
  ["2025", "2025"],
  ["2027", "2027"],
])("who left the objectives of %s in December 2026 finds those of %s in January", (left, found) => {
  jest.useFakeTimers({ now: new Date(2026, 11, 31) });
  const text = documentToText(toDocument(rootReducer(undefined, setCurrentYear(left))));
  jest.setSystemTime(new Date(2027, 0, 1));
  const restored = restoreDocument(createInitialState(), textToDocument(text));
  expect(restored.views.objective.currentYear).toBe(found);
  jest.useRealTimers();
});
