import { act, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { Text } from "react-native";

import { Loaded } from "./Loaded";

jest.mock("./useReconnected", () => ({ useReconnected: () => {} }));
beforeEach(() => jest.useFakeTimers());
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test("a value is loaded once, and again after it has been removed", async () => {
  let setValue: (value: string | undefined) => void;
  const load = jest.fn(async () => {
    setValue("here");
    return { data: true };
  });
  function Screen() {
    const [value, set] = useState<string>();
    setValue = set;
    return (
      <Loaded value={value} load={load}>
        {(text) => <Text>{text}</Text>}
      </Loaded>
    );
  }
  render(<Screen />);
  await pass(1000);
  expect(screen.getByText("here")).toBeTruthy();
  expect(load).toHaveBeenCalledTimes(1);
  act(() => setValue(undefined));
  await pass(1000);
  expect(screen.getByText("here")).toBeTruthy();
  expect(load).toHaveBeenCalledTimes(2);
});
