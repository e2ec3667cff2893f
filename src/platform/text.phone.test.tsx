import { fireEvent, render, screen } from "@testing-library/react-native";

import { TextInput } from "./text";

test("an existing text that exceeds the limit is neither cut nor locked", () => {
  const text = "字".repeat(300);
  const { rerender } = render(<TextInput maxLength={300} value={`${text}了`} aria-label="内容" />);
  const getLimit = () => screen.getByLabelText("内容").props.maxLength;
  expect(getLimit()).toBeUndefined();
  rerender(<TextInput maxLength={300} value={text} aria-label="内容" />);
  expect(getLimit()).toBe(300);
});

test("a text that is pasted into a single line loses its line breaks", () => {
  const change = jest.fn();
  const { rerender } = render(<TextInput onChangeText={change} aria-label="名称" />);
  const paste = () => fireEvent.changeText(screen.getByLabelText("名称"), "周会\n三楼\r\n");
  paste();
  rerender(<TextInput multiline onChangeText={change} aria-label="名称" />);
  paste();
  expect(change.mock.calls).toEqual([["周会 三楼"], ["周会\n三楼\r\n"]]);
});
