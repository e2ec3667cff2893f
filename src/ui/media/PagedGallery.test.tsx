import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";

import { PagedGallery } from "./PagedGallery";

const pages = [
  { key: "照片", isPicture: true, width: 4000, height: 3000 },
  { key: "长截图", isPicture: true, width: 1170, height: 20000 },
  { key: "视频", isPicture: false, width: 1920, height: 1080 },
];
const done = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  done.mockClear();
});
afterEach(() => jest.useRealTimers());

function open(current: string) {
  render(
    <PagedGallery
      pages={pages}
      current={current}
      onSettle={(key) => done(key)}
      onClose={() => done("closed")}
      renderPage={({ key }) => <Text>{key}</Text>}
    />,
  );
  const gallery = screen.root;
  fireEvent(gallery, "layout", { nativeEvent: { layout: { width: 390, height: 844 } } });
  const touch = (name: string, [pageX, pageY]: number[]) =>
    fireEvent(gallery, name, { nativeEvent: { pageX, pageY, touches: [{ pageX, pageY }] } });
  /** A finger goes from place to place, 16 ms each. */
  return (...places: number[][]) => {
    touch("responderGrant", places[0]!);
    for (const place of places.slice(1)) {
      jest.advanceTimersByTime(16);
      touch("responderMove", place);
    }
    touch("responderRelease", places.at(-1)!);
  };
}

const tap = [[200, 400]];
const up = [0, 1, 2, 3].map((i) => [200 - 20 * i, 600 - 100 * i]);
const left = [0, 1, 2, 3].map((i) => [350 - 100 * i, 400 + 10 * i]);

test.each([
  ["a tap closes", "照片", [tap], "closed"],
  ["a double tap enlarges, and then a finger moves the picture", "照片", [tap, tap, up], undefined],
  [
    "a double tap on a picture that is still going on undoes that",
    "照片",
    [tap, tap, up, tap, tap],
    undefined,
  ],
  ["a swipe up closes", "照片", [up], "closed"],
  ["a swipe aside turns the page", "照片", [left], "长截图"],
  ["in a long picture a swipe up reads on", "长截图", [up], undefined],
  ["a tap stops it", "长截图", [up, tap], undefined],
  ["there, too, a swipe aside turns the page", "长截图", [left], "视频"],
  ["a video keeps the taps", "视频", [tap, up], undefined],
])("%s", (_, current, fingers, result) => {
  const move = open(current);
  for (const places of fingers) move(...places);
  act(() => jest.advanceTimersByTime(3000));
  expect(done.mock.calls).toEqual(result ? [[result]] : []);
});
