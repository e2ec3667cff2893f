import { screen } from "@testing-library/react-native";

import { renderWithStore } from "@/testing/store";

import { StaffIcon } from "./StaffIcon";

test("a row that is reused for another person drops the picture at once", () => {
  const icon = (small: string) => <StaffIcon size={42} name="头像" avatar={{ small }} />;
  // The image library clears the picture when this key changes.
  const getKey = () => screen.getByLabelText("头像").props.recyclingKey as string;
  const { rerender } = renderWithStore(icon("a.png"));
  const firstKey = getKey();
  rerender(icon("b.png"));
  expect(getKey()).not.toBe(firstKey);
});
