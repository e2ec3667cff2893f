import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";

import { NumberStepper } from "./NumberStepper";

function Hours() {
  const [hours, setHours] = useState(30);
  return (
    <NumberStepper
      id="a"
      label="工时"
      value={String(hours)}
      disabled={false}
      maxValue={48}
      onChange={setHours}
    />
  );
}

it("takes half hours key by key", () => {
  render(<Hours />);
  const show = (text: string) => {
    fireEvent.changeText(screen.getByLabelText("工时"), text);
    return screen.getByLabelText("工时").props.value;
  };
  expect(["", "07", "7.", "7.5", "7.5.", "75"].map(show)).toEqual(["0", "7", "7.", "7.5", "7.5", "48"]);
  show("7.");
  fireEvent(screen.getByLabelText("工时"), "blur");
  expect(screen.getByLabelText("工时").props.value).toBe("7");
});
