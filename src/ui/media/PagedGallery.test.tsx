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

const draw = (current: string, shown = pages) => (
  <PagedGallery
    pages={shown}
    current={current}
    onSettle={(key) => done(key)}
    onClose={() => done("closed")}
    renderPage={({ key }) => <Text>{key}</Text>}
  />
);

function open(current: string) {
  render(draw(current));
  const gallery = screen.root;
  fireEvent(gallery, "layout", { nativeEvent: { layout: { width: 390, height: 844 } } });
  const touch = (name: string, [pageX, pageY]: number[]) =>
    fireEvent(gallery, name, { nativeEvent: { pageX, pageY, touches: [{ pageX, pageY }] } });
  /** Moves a finger from place to place, 16 ms for each step. */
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
    "a double tap on a picture that is still moving shows it whole again",
    "照片",
    [tap, tap, up, tap, tap],
    undefined,
  ],
  ["a swipe up closes", "照片", [up], "closed"],
  ["a sideways swipe turns the page", "照片", [left], "长截图"],
  ["a swipe up scrolls a long picture", "长截图", [up], undefined],
  ["a tap stops a long picture that is still moving", "长截图", [up, tap], undefined],
  ["a sideways swipe turns the page of a long picture, too", "长截图", [left], "视频"],
  ["a tap or a swipe up on a video does not close", "视频", [tap, up], undefined],
])("the gallery reacts to touches: %s", (_, current, fingers, result) => {
  const move = open(current);
  for (const places of fingers) move(...places);
  act(() => jest.advanceTimersByTime(3000));
  expect(done.mock.calls).toEqual(result ? [[result]] : []);
});

test("a button of a video keeps the touch until the finger swipes", () => {
  open("视频");
  const { onStartShouldSetResponderCapture, onMoveShouldSetResponderCapture } = screen.root.props;
  const at = (pageX: number) => ({ nativeEvent: { touches: [{ pageX, pageY: 400 }] } });
  expect(onStartShouldSetResponderCapture(at(200))).toBe(false);
  expect([200, 203, 190].map((x) => onMoveShouldSetResponderCapture(at(x)))).toEqual([false, false, true]);
});

test("the current page stays in view when another one loads between it and the first", () => {
  open("照片");
  screen.rerender(draw("长截图"));
  const late = { ...pages[0]!, key: "晚到的照片" };
  screen.rerender(draw("长截图", [pages[0]!, late, ...pages.slice(1)]));
  // The pages are 392 points apart.
  const style = { transform: [{ translateX: -2 * 392 }] };
  expect(screen.toJSON()).toMatchObject({ children: [{ props: { style } }] });
});
