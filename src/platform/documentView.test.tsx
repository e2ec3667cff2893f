import { render, waitFor } from "@testing-library/react-native";
import { Platform } from "react-native";

import { DocumentView } from "./documentView";

const mockPdf = jest.fn((_: { source?: string }) => null);
jest.mock("react-native-pdf-renderer", () => (props: { source?: string }) => mockPdf(props));
jest.mock("expo", () => ({
  requireOptionalNativeModule: () => ({ canDraw: async (path: string) => path === "/data/年度 100%.pdf" }),
}));

test("Android opens a PDF with any file name, and refuses one that it cannot draw", async () => {
  Platform.OS = "android";
  const fail = jest.fn();
  const view = (uri: string) => <DocumentView uri={uri} type="application/pdf" onFail={fail} />;
  render(view("file:///data/locked.pdf"));
  await waitFor(() => expect(fail).toHaveBeenCalledTimes(1));
  expect(mockPdf).not.toHaveBeenCalled();

  render(view("file:///data/%E5%B9%B4%E5%BA%A6%20100%25.pdf"));
  await waitFor(() => expect(mockPdf.mock.lastCall?.[0].source).toBe("/data/年度 100%.pdf"));
  expect(fail).toHaveBeenCalledTimes(1);
});
