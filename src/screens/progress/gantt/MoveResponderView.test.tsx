import { act, render, screen } from "@testing-library/react-native";

import { MoveResponderView, type MovedChildProps } from "./MoveResponderView";

const onMove = jest.fn();
let child: Required<MovedChildProps>;

function Child(props: MovedChildProps) {
  child = props as Required<MovedChildProps>;
  return null;
}

/** Moves a touch, and returns whether the container takes it over. */
function move(distance: number) {
  const at = (pageY: number) => ({ nativeEvent: { pageX: 0, pageY } });
  const { onStartShouldSetResponderCapture, onMoveShouldSetResponder } = screen.root.props;
  onStartShouldSetResponderCapture(at(300));
  let isTaken;
  act(() => void (isTaken = onMoveShouldSetResponder(at(300 + distance))));
  return isTaken;
}

beforeEach(() => onMove.mockClear());

test.each([
  [-59, []],
  [-60, [[false]]],
  [59, []],
  [60, [[true]]],
])("a vertical move is reported from 60 pixels on: %d", (distance, expected) => {
  render(
    <MoveResponderView onMove={onMove}>
      <Child />
    </MoveResponderView>,
  );
  expect(move(distance)).toBe(false);
  expect(onMove.mock.calls).toEqual(expected);
});

test("a hidden part returns when the content is scrolled back to its start", () => {
  render(
    <MoveResponderView onMove={onMove} moveEnabled={false}>
      <Child />
    </MoveResponderView>,
  );
  move(-100);
  expect(onMove).not.toHaveBeenCalled();
  const shown = [100, 50, 0].map((offset) => {
    act(() => child.scrollVertical(offset));
    return child.show;
  });
  expect(shown).toEqual([false, false, true]);
  expect(onMove.mock.calls).toEqual([[false], [false], [true]]);
});
