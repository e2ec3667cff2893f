import { render, screen } from "@testing-library/react-native";

import FourBallsLoading from "./FourBallsLoading";

test("phones do not leave out the view that blocks touches, which draws nothing", () => {
  render(<FourBallsLoading componentId="loading" blocksTouches />);
  expect(screen.root.props.collapsable).toBe(false);
});
