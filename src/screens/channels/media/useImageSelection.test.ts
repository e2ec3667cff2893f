import { act, renderHook } from "@testing-library/react-native";

import type { FileInfo } from "@/records/messaging";
import { makeStore, makeStoreWrapper } from "@/testing/store";

import { useImageSelection } from "./useImageSelection";
import { forwardItems } from "../forward/forwardItems";

jest.mock("../forward/forwardItems", () => ({ forwardItems: jest.fn(() => async () => true) }));

const pictures = (...ids: number[]) => ids.map((id) => ({ id }) as FileInfo);

test("a selected picture that somebody else deletes is not forwarded", async () => {
  const { result, rerender } = renderHook((images: FileInfo[]) => useImageSelection("c", images), {
    initialProps: pictures(3, 2, 1),
    wrapper: makeStoreWrapper(makeStore()),
  });
  act(() => result.current.toggleMode());
  act(() => [3, 1].forEach(result.current.toggle));
  rerender(pictures(2, 1));
  expect(result.current.checked).toEqual([1]);
  await act(async () => result.current.forward());
  expect(forwardItems).toHaveBeenCalledWith("c", [1], "image");
  expect(result.current.checked).toBeNull();
});
