import { fireEvent, render, screen } from "@testing-library/react-native";

import { SwipeablePages } from "./SwipeablePages";

test("a page that is opened directly needs no scrolling, which Android ignores until the pages are there", () => {
  const pages = ["messages", "details"].map((key) => ({ key, content: null }));
  render(<SwipeablePages pages={pages} activeKey="details" onSwipe={() => {}} canSwipe />);
  fireEvent(screen.root, "layout", { nativeEvent: { layout: { width: 390, height: 600 } } });
  expect(screen.getByTestId("pages").props.contentOffset).toEqual({ x: 390, y: 0 });
});
