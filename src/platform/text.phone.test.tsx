import { render, screen } from "@testing-library/react-native";
import { Platform } from "react-native";

import { TextInput } from "./text";

test("Android does not cut an existing text that exceeds the limit", () => {
  const { rerender } = render(<TextInput maxLength={3} value="四个字了" aria-label="内容" />);
  const getLimit = () => screen.getByLabelText("内容").props.maxLength;
  expect(getLimit()).toBe(Platform.OS === "android" ? undefined : 3);
  rerender(<TextInput maxLength={3} value="三个字" aria-label="内容" />);
  expect(getLimit()).toBe(3);
});
