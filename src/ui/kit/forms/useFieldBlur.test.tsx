import { fireEvent, render, screen } from "@testing-library/react-native";
import { Fragment } from "react";

import { makeEntry, provideScreens, setRoot, showModal } from "@/navigation/nav";

import { NumberInput } from "./NumberInput";

test.each([
  ["a reminder", { staysOnTop: true }, 0],
  ["a page that the user opened", {}, 1],
])("a field counts as left only under a screen that the user opened: %s", (_, options, callCount) => {
  provideScreens({ Page: async () => ({ default: () => null }) }, Fragment, () => {});
  void setRoot("root", [{ id: "root", entries: [makeEntry("Page")] }]);
  const callback = jest.fn();
  render(<NumberInput aria-label="数值" callback={callback} />);
  const box = screen.getByLabelText("数值");
  fireEvent(box, "focus");
  fireEvent.changeText(box, "4");
  showModal(makeEntry("Page", {}, options));
  fireEvent(box, "blur");
  expect(callback).toHaveBeenCalledTimes(callCount);
});
