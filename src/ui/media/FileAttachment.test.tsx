import { act, screen } from "@testing-library/react-native";
import { Text } from "react-native";

import { getSentCopy } from "@/actions/messaging/sendQueue";
import { CachedImage } from "@/platform/image";
import { renderWithStore } from "@/testing/store";

import { FileAttachment } from "./FileAttachment";

jest.mock("@/actions/messaging/sendQueue", () => ({ getSentCopy: jest.fn() }));
jest.mock("@/platform/image", () => ({ CachedImage: jest.fn(() => null) }));
const picture = () => jest.mocked(CachedImage).mock.lastCall![0];

const file = {
  id: 7,
  name: "方案.png",
  mime_type: "image/png",
  graphical: true,
  status: "Normal",
} as const;

test("a picture that loads after repeated failures replaces its file name", () => {
  renderWithStore(<FileAttachment file={file} wrapperWidth={300} />);
  for (let request = 0; request < 4; request++) {
    expect(screen.queryByText("方案.png")).toBeNull();
    act(() => picture().onError!({ error: "" }));
  }
  expect(screen.getByText("方案.png")).toBeOnTheScreen();
  act(() => picture().onLoad!({} as never));
  expect(screen.queryByText("方案.png")).toBeNull();
});

test("the sender of a picture that the browser cannot draw sees its file name", () => {
  jest.mocked(getSentCopy).mockReturnValue("blob:copy");
  renderWithStore(<FileAttachment file={file} wrapperWidth={300} />);
  for (let request = 0; request < 4; request++) act(() => picture().onError!({ error: "" }));
  expect(screen.queryByText("方案.png")).toBeNull();
  const [copy] = jest
    .mocked(CachedImage)
    .mock.calls.find(([{ source }]) => typeof source === "object" && source.uri === "blob:copy")!;
  act(() => copy.onError!({ error: "" }));
  expect(screen.getByText("方案.png")).toBeOnTheScreen();
});

test("the sender's own copy of an animation disappears when the one from the service has loaded", () => {
  jest.mocked(getSentCopy).mockReturnValue("blob:copy");
  jest.mocked(CachedImage).mockImplementation(({ source }) => <Text>{Object(source).uri}</Text>);
  renderWithStore(<FileAttachment file={{ ...file, mime_type: "image/gif" }} wrapperWidth={300} />);
  expect(screen.getByText("blob:copy")).toBeOnTheScreen();
  act(() => picture().onLoad!({} as never));
  expect(screen.queryByText("blob:copy")).toBeNull();
});
