import { fireEvent, render, screen } from "@testing-library/react-native";

import { Text } from "@/platform/text";

import { DoubleTapTouchable } from "./DoubleTapTouchable";

test("a tap waits for a second one only if a double tap has an action", () => {
  jest.useFakeTimers();
  const onPress = jest.fn();
  const onDoublePress = jest.fn();
  const show = (props: object) =>
    render(
      <DoubleTapTouchable onPress={onPress} {...props}>
        <Text>甲</Text>
      </DoubleTapTouchable>,
    );
  const tap = () => fireEvent.press(screen.getByText("甲"));

  show({});
  tap();
  expect(onPress).toHaveBeenCalledTimes(1);
  screen.unmount();

  show({ onDoublePress });
  tap();
  jest.advanceTimersByTime(149);
  expect(onPress).toHaveBeenCalledTimes(1);
  jest.advanceTimersByTime(1);
  expect(onPress).toHaveBeenCalledTimes(2);

  tap();
  jest.advanceTimersByTime(100);
  tap();
  jest.runAllTimers();
  expect(onDoublePress).toHaveBeenCalledTimes(1);
  expect(onPress).toHaveBeenCalledTimes(2);

  tap();
  screen.unmount();
  jest.runAllTimers();
  expect(onPress).toHaveBeenCalledTimes(2);
});
