import { fireEvent, render, screen } from "@testing-library/react-native";
import { Linking, Platform } from "react-native";

import { WebView } from "./webView";

test("a web page opens no other app, except the dialler for a phone number", () => {
  const openURL = jest.spyOn(Linking, "openURL").mockResolvedValue();
  render(<WebView uri="https://shop.example/item" />);
  const mayLoad = (url: string) =>
    screen.root.props.onShouldStartLoadWithRequest({
      url,
      ...(Platform.OS === "ios" && { isTopFrame: true }),
    });
  expect(mayLoad("https://shop.example/next")).toBe(true);
  expect(mayLoad("shopapp://item")).toBe(false);
  expect(openURL).not.toHaveBeenCalled();
  expect(mayLoad("tel:10086")).toBe(false);
  expect(openURL).toHaveBeenCalledWith("tel:10086");
});

test("a web page that the phone has ended in the background counts as failed, so that it can be loaded again", () => {
  const onFail = jest.fn();
  render(<WebView uri="https://example.com" onFail={onFail} />);
  fireEvent(screen.root, Platform.OS === "ios" ? "contentProcessDidTerminate" : "renderProcessGone");
  expect(onFail).toHaveBeenCalledWith(false);
});
